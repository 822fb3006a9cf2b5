#include "game/modes/hop/camera_follow.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"

namespace turnsong {

void CameraFollow::Wake() { offset = object->WorldPosition() - target->WorldPosition(); }

void CameraFollow::Snap() {
    followVelocity = {};
    object->SetWorldPosition(target->WorldPosition() + offset);
}

// A critically damped spring, solved exactly for the frame's duration, so it moves the same at any frame rate.
void CameraFollow::LateStep() {
    const float seconds = float(object->game->clock.delta);
    if (smoothDamp <= 0) return Snap();
    if (seconds <= 0) return;
    const float stiffness = 2 / smoothDamp, left = std::exp(-stiffness * seconds);
    const Vec3 goal = target->WorldPosition() + offset, away = object->WorldPosition() - goal;
    const Vec3 pull = (followVelocity + away * stiffness) * seconds;
    followVelocity = (followVelocity - pull * stiffness) * left;
    object->SetWorldPosition(goal + (away + pull) * left);
}

REGISTER(CameraFollow)

}
