#include "tests/support/playthrough/playthrough.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/start/start.h"
#include <gtest/gtest.h>

namespace turnsong {

Playthrough::Playthrough(Options options) : Stage("", options) { StartGame(app); }

bool Playthrough::ComesTo(const char* scene, double seconds) {
    return RunUntil([&] { return Scene() == scene; }, seconds);
}

void Playthrough::Open(const char* scene) {
    PlayerDataStore::IsLoginBonusPopupShown = true;
    Load(std::string("scenes/") + scene);
    Run(1);
}

void Playthrough::Touch(const char* part, double seconds) {
    Tap(part);
    Run(seconds);
}

bool Playthrough::PlayToResult() {
    const auto hasBegun = [this] {
        return Scene() == "Game" && GameController::THIS && GameController::THIS->hasStarted;
    };
    if (!RunUntil(hasBegun, 60)) return false;
    songBegin = -1;
    const auto isOver = [this] {
        hands.Step(1 / 60.0);
        if (const auto& run = GameController::THIS; run && run->hasStarted) {
            songEnd = run->clock.time;
            if (songBegin <= 0) songBegin = songEnd;
        }
        return Scene() == "GameResult";
    };
    if (!RunUntil(isOver, 200)) return false;
    Run(11); // the result appears line by line, then notifications of achievements, then their rewards
    while (Has<RewardReceivedPopup>()) Touch("dialog/take");
    return true;
}

void Playthrough::ExpectNoErrors() const {
    for (const Log::Line& line : app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
}

}
