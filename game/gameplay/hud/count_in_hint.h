#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Shows how to play during the countdown of a song.
class CountInHint : public Component {
public:
    Ref<Object> hint; // set in the scene

protected:
    void Step() override;

private:
    FIELDS(CountInHint, Component, hint)
};

}
