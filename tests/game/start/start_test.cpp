#include "engine/draw/particles.h"
#include "engine/store/files.h"
#include "game/catalogue/level_controller.h"
#include "game/core/language.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/support/stage.h"
#include <fstream>
#include <gmock/gmock.h>

namespace turnsong {

TEST(Start, AppliesThePlayersSettings) {
    Stage stage;
    stage.app.device.language = "ja";
    stage.app.settings.SetInt("isVibration", 0);
    stage.app.settings.SetInt("setting_quality", 1);
    StartGame(stage.app);
    EXPECT_EQ(Language::CurrentCode(), "ja");
    EXPECT_FALSE(stage.app.device.isVibrationOn);
    EXPECT_FLOAT_EQ(Particles::share, 0.5f);

    stage.app.device.refreshRate = 90; // only known once there is a window
    stage.Run(0.1);
    EXPECT_EQ(stage.app.device.frameRate, 90) << "applied again when the remote values have arrived";
}

TEST(Start, TellsWhenTheSavedGameCannotBeRead) {
    const TemporaryFolder folder;
    std::ofstream(folder / "settings.db") << "no database at all";
    Stage stage("", {.data = folder});
    StartGame(stage.app);
    OpenSong(stage.app, "", DifficultMode::easy);
    stage.Run(2);
    EXPECT_EQ(stage.clock.scale, 0) << "the song waits until the message is closed";
    stage.Tap("button 1");
    stage.Run(1);
    EXPECT_EQ(stage.clock.scale, 1);
}

TEST(Start, TellsWhenNothingCanBeSavedButNotDuringASong) {
    Stage stage("", {.data = "/dev/null/nowhere"});
    StartGame(stage.app);
    OpenSong(stage.app, "", DifficultMode::easy);
    stage.Run(2);
    EXPECT_FALSE(CommonPopup::ins->container->IsActive());
    stage.Load("scenes/Home");
    stage.Run(1);
    EXPECT_TRUE(CommonPopup::ins->container->IsActive());
    stage.Tap("button 1");
    stage.Run(1);
    EXPECT_FALSE(CommonPopup::ins->container->IsActive()) << "the message comes only once";
}

TEST(Start, ASongKeepsTheDifficultyItWasOpenedAt) {
    Stage stage;
    StartGame(stage.app);
    OpenSong(stage.app, "slowboat", DifficultMode::hard);
    stage.Run(1);
    EXPECT_EQ(stage.app.scenes.ActiveName(), "Game");
    EXPECT_EQ(LevelController::ins->gameDifficultMode, DifficultMode::hard);
}

TEST(Start, ASongIsOpenedByItsTitleAndAnUnknownNameListsAll) {
    Stage stage;
    StartGame(stage.app);
    OpenSong(stage.app, "Mine Is Brighter", DifficultMode::normal);
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "brighter");
    try {
        OpenSong(stage.app, "louder", DifficultMode::normal);
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr(" brighter "));
    }
}

TEST(Start, ASongOfAnEventIsOpenedThere) {
    Stage stage;
    StartGame(stage.app);
    OpenSong(stage.app, "mask-blowitout", DifficultMode::hard);
    EXPECT_EQ(TheLevel().gameMode, GameMode::EventMode);
    EXPECT_EQ(TheLevel().GetCurrentSong()->id, "mask-blowitout");
}

}
