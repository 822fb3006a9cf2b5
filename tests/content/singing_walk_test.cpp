// Solo and A cappella, whose songs wait for the player: from the hub to a song, and back.
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/start.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>

namespace turnsong {

static bool ComesTo(Stage& stage, const char* scene) {
    const bool isThere = stage.RunUntil([&] { return stage.app.scenes.ActiveName() == scene; }, 60);
    stage.Run(1);
    return isThere;
}

TEST(SingingAlone, LeadsFromTheHubThroughAPauseBackToItsList) {
    Stage stage;
    StartGame(stage.app);
    TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, 1, true);
    OpenHub(stage);
    stage.Find<Button>("singing")->Click();
    stage.Run(1);
    stage.Tap("marl/open");
    stage.Run(1);
    stage.Tap("open/play");
    ASSERT_TRUE(ComesTo(stage, "GameCharTestSimulator"));
    const auto waits = [] { return TheRun().gameState == GameState::PAUSE_TUTORIAL; };
    ASSERT_TRUE(stage.RunUntil(waits, 30));
    stage.Tap("pause");
    stage.Run(1);
    stage.Tap("resume");
    ASSERT_TRUE(stage.RunUntil(waits, 30)) << "after another countdown";
    const double before = TheRun().musicController->GetCurrentTimePlay();
    stage.Tap({0.1f, 0.5f});
    stage.Run(0.3);
    EXPECT_GT(TheRun().musicController->GetCurrentTimePlay(), before);
    TheRun().GoToHome();
    ASSERT_TRUE(ComesTo(stage, "ModeSelect5"));
    EXPECT_TRUE(stage.Has<Button>("marl/open")) << "the singers are there again";
    EXPECT_EQ(TheLevel().gameMode, GameMode::CharacterTest);

    stage.Tap("CharacterTest/screen/column/back");
    stage.Run(1);
    stage.Find<Button>("choir")->Click();
    ASSERT_TRUE(ComesTo(stage, "LevelSelectCharTestSimulatorV2"));
    stage.Tap("open/play");
    ASSERT_TRUE(ComesTo(stage, "GameCharTestSimulatorV2"));
    ASSERT_TRUE(stage.RunUntil(waits, 30));
    TheRun().GoToHome();
    ASSERT_TRUE(ComesTo(stage, "LevelSelectCharTestSimulatorV2"));
    stage.Tap("column/back");
    EXPECT_TRUE(ComesTo(stage, "ModeSelect5"));
}

}
