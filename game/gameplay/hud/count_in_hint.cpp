#include "game/gameplay/hud/count_in_hint.h"
#include "engine/base/register.h"
#include "game/core/objects/parts.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr float handMargin = 0.8f; // smallest distance of the hand's middle from the lower edge, in units

void CountInHint::Step() {
    const GameController* run = GameController::THIS.Get();
    // The clock is below 0 until the music begins, while notes already move.
    Switch(hint, run && run->hasStarted && (run->gameState == GameState::PREPARING || run->clock.time < 0));
    if (run) hand->position.y = std::max(handHeight, run->mainCamera->WorldView().min.y + handMargin);
}

REGISTER(CountInHint)

}
