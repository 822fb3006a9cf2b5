#pragma once
#include "engine/ui/joystick.h"

namespace turnsong {
using namespace engine;

// Lets a joystick move an object within a rectangle.
class PlayerMoveController : public Component {
public:
    // set in the scene
    Ref<Joystick> inputControl;
    Ref<Object> target;
    float moveSpeed = 5; // units a frame
    bool canMove = true;
    Ref<Object> boundaryTransform1, boundaryTransform2; // the lower left and the upper right corner

    Vec3 GetInputDirection() const; // the larger of x and y is always 1 or -1, unless the stick rests

protected:
    void Step() override;

private:
    FIELDS(PlayerMoveController, Component, inputControl, target, moveSpeed, canMove, boundaryTransform1,
           boundaryTransform2)
};

}
