#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Tells how a song is played while it is counted in.
class CountInHint : public Component {
public:
    Ref<Object> hint; // set in the scene

protected:
    void Step() override;

private:
    FIELDS(CountInHint, Component, hint)
};

}
