#pragma once
#include "engine/base/ease.h"
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Moves its object to the place of another object, or to a lane of the current run.
class MoveToLane : public Component {
public:
    // set in the template
    float timeMove = 0.5f; // seconds
    Ease ease = Ease::Linear;
    Vec3 isMoved{1, 0, 0}; // moves along the axes whose value is above 0

    void MoveToTarget(Ref<Object> target);
    void MoveToLaneX(int lane); // does nothing if no song is played

private:
    FIELDS(MoveToLane, Component, timeMove, ease, isMoved)
    OPERATIONS(MoveToTarget, MoveToLaneX)
};

}
