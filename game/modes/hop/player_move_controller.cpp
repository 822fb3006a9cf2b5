#include "game/modes/hop/player_move_controller.h"
#include "engine/base/register.h"

namespace turnsong {

Vec3 PlayerMoveController::GetInputDirection() const {
    const Vec2 way = inputControl->Deflection();
    const float most = std::max(std::abs(way.x), std::abs(way.y));
    return most == 0 ? Vec3() : Vec3(way / most);
}

void PlayerMoveController::Step() {
    if (!canMove) return;
    const Vec3 from = boundaryTransform1->WorldPosition(), to = boundaryTransform2->WorldPosition();
    const Vec3 place = target->WorldPosition(), wanted = place + GetInputDirection() * moveSpeed;
    target->SetWorldPosition(
        {std::min(std::max(wanted.x, from.x), to.x), std::min(std::max(wanted.y, from.y), to.y), place.z});
}

REGISTER(PlayerMoveController)

}
