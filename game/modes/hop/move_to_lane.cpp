#include "game/modes/hop/move_to_lane.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

void MoveToLane::MoveToTarget(Ref<Object> target) {
    const Vec3 here = object->WorldPosition(), there = target->WorldPosition();
    const auto choose = [&](float Vec3::* axis) { return isMoved.*axis > 0 ? there.*axis : here.*axis; };
    Move(*object, {choose(&Vec3::x), choose(&Vec3::y), choose(&Vec3::z)}, timeMove).SetEase(ease);
}

void MoveToLane::MoveToLaneX(int lane) {
    if (!GameController::THIS) return;
    const auto& lanes = TheRun().defaulBoxPos;
    if (lane >= 0 && lane < int(lanes.size())) MoveToTarget(lanes[std::size_t(lane)]);
}

REGISTER(MoveToLane)

}
