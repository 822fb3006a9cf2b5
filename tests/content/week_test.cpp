// Plays the first week as somebody does who has just got the game: from its first count-down to the week's end.
#include "game/catalogue/level_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class FirstWeek : public testing::Test {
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
        stage.Run(4); // the result tells line by line
    }
};

TEST_F(FirstWeek, LeadsFromTheFirstCountDownToTheEndOfTheWeek) {
    StartGame(stage.app);
    OpenSong(stage.app, "", DifficultMode::easy);
    const struct {
        const char* id;
        bool endsWeek;
    } songs[] = {{"tutorial", true}, {"slowboat", false}, {"quarter", false}, {"blowitout", true}};
    for (const auto& [id, endsWeek] : songs) {
        PlaySong(id);
        if (HasFatalFailure()) return;
        stage.Tap("next");
        stage.Run(2);
        if (endsWeek) stage.Tap("on"); // of the panel that tells what was opened
    }
    const auto isFurther = [&] { return LevelController::ins->GetCurrentSong()->weekId != "lamp"; };
    EXPECT_TRUE(stage.RunUntil([&] { return Scene() == "ModeSelect5" || (Scene() == "Game" && isFurther()); }, 20))
        << "to the next week, or to the menu after the last one, not " << Scene();
    SeeErrors();
}

}
