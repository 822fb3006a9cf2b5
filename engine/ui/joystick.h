#pragma once
#include "engine/ui/controls.h"

namespace engine {

// A virtual joystick: a knob that the thumb moves within a circle, and that returns to the middle when it is released.
class Joystick : public TouchArea {
public:
    Ref<RectArea> knob; // may be missing
    float reach = 80;   // units from the middle to the edge

    Vec2 Deflection() const { return deflection; } // the knob's direction; length 1 at the edge

    void OnPress(const Touch& touch) override { OnDrag(touch); }
    void OnDrag(const Touch&) override;
    void OnRelease(const Touch&, bool) override { Push({}); }
    bool WantsDrag(Vec2) const override { return true; }

protected:
    void Disable() override { Push({}); }

private:
    void Push(Vec2 to);

    Vec2 deflection;

    FIELDS(Joystick, TouchArea, knob, reach)
};

}
