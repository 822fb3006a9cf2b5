#pragma once
#include "engine/draw/draw_state.h"

namespace turnsong {
using namespace engine;

// Keeps the speech bubble on the same object below the singers' feet, which are lower on the screen in a wide window.
class BelowSingers : public Component {
public:
    float gap = 8; // canvas units

    FIELDS(BelowSingers, Component, gap)

protected:
    void Enable() override;
    void Step() override;

private:
    float usualHeight = 0; // the bubble's original y position
    bool isKnown = false;
};

}
