// Plays the story as somebody does who has just got the game: from its first count-down to the last farewell.
#include "game/catalogue/level_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class Story : public testing::Test {
protected:
    static constexpr float scatter = 0.03f; // seconds, of a usual player's touches

    Stage stage;
    SimulatedPlayer player{stage.app.input, scatter};

    const std::string& Scene() const { return stage.app.scenes.ActiveName(); }
    void SeeErrors() const {
        for (const Log::Line& line : stage.app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
    }

    // Plays the song that is opening, to its result.
    void PlaySong(const std::string& id) {
        SCOPED_TRACE(id);
        ASSERT_TRUE(stage.RunUntil(
            [&] { return Scene() == "Game" && GameController::THIS && GameController::THIS->hasStarted; }, 60));
        EXPECT_EQ(LevelController::ins->GetCurrentSong()->id, id);
        const bool isOver = stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return Scene() == "GameResult";
            },
            180);
        ASSERT_TRUE(isOver);
        stage.Run(6); // the result tells line by line, and then comes what it earned
        while (stage.Has<RewardReceivedPopup>()) {
            stage.Tap("dialog/take");
            stage.Run(0.5);
        }
    }
};

TEST_F(Story, LeadsFromTheFirstCountDownToTheLastFarewell) {
    StartGame(stage.app);
    OpenSong(stage.app, "", DifficultMode::easy);
    const struct {
        const char* id;
        bool endsWeek;
    } songs[] = {{"tutorial", true},    {"slowboat", false},  {"quarter", false}, {"blowitout", true},
                 {"sideways", false},   {"sinking", false},   {"brighter", true}, {"counting", false},
                 {"nightshift", false}, {"fiveminutes", true}};
    for (const auto& [id, endsWeek] : songs) {
        PlaySong(id);
        if (HasFatalFailure()) return;
        stage.Tap("next");
        stage.Run(2);
        if (endsWeek) stage.Tap("on"); // of the panel that tells what was opened
    }
    EXPECT_TRUE(stage.RunUntil([&] { return Scene() == "ModeSelect5"; }, 20)) << "to the menu, not " << Scene();
    SeeErrors();
}

}
