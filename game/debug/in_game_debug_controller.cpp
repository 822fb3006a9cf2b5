#include "game/debug/in_game_debug_controller.h"
#include "engine/base/register.h"
#include "game/debug/debug_list.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

static Ref<GameController>& run = GameController::THIS;

void InGameDebugController::DebugEndGame() {
    if (run && run->hasStarted && !run->IsOver()) run->EndSong();
}

void InGameDebugController::DebugGameOver() {
    if (run) run->DebugGameOver();
}

void InGameDebugController::DebugSkipTime(int seconds) {
    if (run) run->SkipTime(float(seconds));
}

void InGameDebugController::DebugChangeCharacter() {
    if (run) DebugList::ChangeSingers();
}

void InGameDebugController::DebugSwapCharacter() {
    if (!run) return;
    DebugList::SwapCharacter();
    if (run->healthBar) run->healthBar->UpdateBar();
}

void InGameDebugController::DebugNextGame() {
    const auto number = inputFieldNextGameIndex ? ReadInteger(inputFieldNextGameIndex->text) : std::nullopt;
    if (run && number && std::in_range<int>(*number)) run->DebugNextGame(int(*number));
}

static void ReplayAs(GameMode mode) {
    if (run) run->DebugReplayAs(mode);
}

void InGameDebugController::DebugFreePlayGame() { ReplayAs(GameMode::FreePlay); }
void InGameDebugController::DebugTwoZorbelGame() { ReplayAs(GameMode::TwoZorbel); }
void InGameDebugController::DebugNoteUpGame() { ReplayAs(GameMode::FreePlayNoteUp); }
void InGameDebugController::DebugLandscapeGame() { ReplayAs(GameMode::FreePlayLandscape); }
void InGameDebugController::DebugShootingGame() { ReplayAs(GameMode::FreePlayShottingGame); }

REGISTER(InGameDebugController)

}
