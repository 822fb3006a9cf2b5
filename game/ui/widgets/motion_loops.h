#pragma once
#include "engine/ui/rect_area.h"

namespace turnsong {
using namespace engine;

// Swings its object from side to side around the middle of the world. A random phase keeps several objects out of step.
class MovingLoop : public Component {
public:
    float range = 3; // units to either side
    float speed = 2; // radians a second

protected:
    void Enable() override;
    void Step() override;

private:
    virtual void MoveTo(float x);

    float phase = 0; // seconds

    FIELDS(MovingLoop, Component, range, speed)
};

// Like MovingLoop, but for an object on a canvas, which swings around its anchors.
class MovingLopUI : public MovingLoop {
    void MoveTo(float x) override;

    FIELDS(MovingLopUI, MovingLoop)
};

class RotationLoop : public Component {
public:
    float timePerLoop = 10; // seconds; 0 stands still

protected:
    void Start() override;

    FIELDS(RotationLoop, Component, timePerLoop)
};

}
