#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// During the countdown of a song, shows a hint on how to play.
class CountInHint : public Component {
public:
    // ---- set in the template
    Ref<Object> hint;
    Ref<Object> hand; // the part of the hint that shows the movement

protected:
    void Wake() override { handHeight = hand->position.y; }
    void Step() override;

private:
    float handHeight = 0; // where the scene puts the hand; a wide screen may not show that place

    FIELDS(CountInHint, Component, hint, hand)
};

}
