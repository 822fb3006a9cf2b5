#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// During the countdown of a song, shows a hint on how to play.
class CountInHint : public Component {
public:
    Ref<Object> hint; // set in the scene

protected:
    void Step() override;

private:
    FIELDS(CountInHint, Component, hint)
};

}
