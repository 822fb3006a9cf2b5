#include "game/gameplay/hud/count_in_hint.h"
#include "engine/base/register.h"
#include "game/core/objects/parts.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

void CountInHint::Step() {
    const GameController* run = GameController::THIS.Get();
    // The clock is below 0 until the music begins, while notes already move.
    Switch(hint, run && run->hasStarted && (run->gameState == GameState::PREPARING || run->clock.time < 0));
}

REGISTER(CountInHint)

}
