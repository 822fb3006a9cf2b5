#pragma once
#include "engine/base/ease.h"
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Slides its object to another one's place, or to a lane of the song.
class MoveToLane : public Component {
public:
    // set in the scene
    float timeMove = 0.5f; // seconds
    Ease ease = Ease::Linear;
    Vec3 isMoved{1, 0, 0}; // the axes along which it goes, above 0

    void MoveToTarget(Ref<Object> target);
    void MoveToLaneX(int lane); // nothing happens where no song is played

private:
    FIELDS(MoveToLane, Component, timeMove, ease, isMoved)
    OPERATIONS(MoveToTarget, MoveToLaneX)
};

}
