#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(StoryMenu, BeginsTheStoryAndGoesOnWithIt) {
    Stage stage;
    StartGame(stage.app);
    LevelController& level = *LevelController::ins;
    const struct {
        int cleared;
        const char* difficulty;
        const char* song;
    } cases[] = {{-1, "easy", "tutorial"}, {0, "hard", "slowboat"}, {1, "normal", "slowboat"}};
    for (const auto& [cleared, difficulty, song] : cases) {
        if (cleared >= 0) level.SetWeekCompleteStatus(GameMode::StoryMode, cleared, true);
        stage.Load("scenes/ModeSelect5");
        stage.Run(1);
        EXPECT_EQ(stage.Has<Image>("lit lamp"), cleared == 1) << "the lamp burns once the last week is cleared";
        stage.Tap(difficulty);
        stage.Tap("play");
        ASSERT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "Game"; }, 5));
        EXPECT_EQ(level.GetCurrentSong()->id, song);
        EXPECT_EQ(NameOf(level.gameDifficultMode), difficulty);
        EXPECT_TRUE(level.IsStoryMode());
    }
}

}
