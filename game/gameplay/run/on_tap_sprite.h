#pragma once
#include "engine/physics/collider.h"
#include "engine/scene/event_list.h"

namespace turnsong {
using namespace engine;

// Turns a sprite with a collider into a button, for example one that is drawn over the lanes. The finger that pressed
// the button holds it until the finger lifts, is cancelled or slides off.
class OnTapSprite : public Component {
public:
    // set in the template
    EventList onTap, onTapUp;
    bool isPreventTouchNoteBehide = true; // the touch doesn't reach the notes below
    bool ignoreWhenPauseGame = true, ignoreWhenGameOver = true;

protected:
    void Step() override;
    void Disable() override { isTapping = false; } // the finger may lift while the button is inactive
    int StepOrder() const override { return -1; }  // before GameController handles touches

private:
    bool IsUnder(Vec2 screen) const;
    bool MayReact() const;

    bool isTapping = false;
    int finger = 0;

    FIELDS(OnTapSprite, Component, onTap, onTapUp, isPreventTouchNoteBehide, ignoreWhenPauseGame, ignoreWhenGameOver)
};

}
