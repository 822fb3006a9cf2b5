// A longer session with the slingshot: from the hub through a song and its result to another slingshot.
#include "engine/ui/list_view.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/songs/song_ui.h"
#include "game/modes/shooting/shotting_game_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class SlingshotEvening : public testing::Test {
protected:
    SlingshotEvening() : provided(ads) {
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        PlayerDataStore::SetPlayGameCount(5);
        ads.kinds = {AdKind::Rewarded};
    }

    const std::string& Scene() const { return stage.app.scenes.ActiveName(); }
    void Touch(const char* part) {
        stage.Tap(part);
        stage.Run(1);
    }
    // Touches a button that has to stay under the finger, so that it can be touched again.
    void TouchWhatStays(const char* part) {
        const auto place = [&] { return stage.Find<Button>(part)->object->Need<RectArea>().World().min.y; };
        const float before = place();
        Touch(part);
        EXPECT_NEAR(place(), before, 0.01f) << part;
    }
    void WatchAd(const char* button, bool toItsEnd) {
        stage.Tap(button);
        stage.Run(0.5);
        ads.SendEvent(AdEvent::Opened);
        if (toItsEnd) ads.SendEvent(AdEvent::Earned);
        ads.SendEvent(AdEvent::Closed);
        stage.Run(1);
    }
    void Shoot() {
        ASSERT_TRUE(stage.RunUntil([&] { return Scene() == "ShottingGame" && TheRun().isPlaying(); }, 60));
        SimulatedPlayer player(stage.app.input);
        ASSERT_TRUE(stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return Scene() == "GameResult";
            },
            200));
        stage.Run(8);
        while (stage.Has<Button>("dialog/take")) Touch("dialog/take");
    }

    Stage stage;
    ScriptedAds ads;
    const Provide<AdProvider> provided;
};

TEST_F(SlingshotEvening, LeadsFromTheHubThroughASongToAnotherSlingshot) {
    const Mode mode = ModeOf(GameMode::FreePlayShottingGame);
    for (int week = 0; week <= *mode.weekToClear; ++week)
        TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, week, true);
    stage.Load("scenes/ModeSelect5");
    stage.Run(1.5);
    while (stage.Has<Button>("dialog/take")) Touch("dialog/take");
    stage.Find<Button>("shooting")->Click();
    stage.Run(1);
    ListView& list = *stage.Find<ListView>("list");
    for (int i = 0; i < 3; ++i) {
        SongUI* row = list.CellAt(i) ? list.CellAt(i)->object->Get<SongUI>() : nullptr;
        if (row && row->song->id == "slowboat") row->Play();
    }
    Shoot();
    EXPECT_EQ(DataTransaction::Instance().coinBonus, GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME);
    EXPECT_GT(DataTransaction::Instance().gameAccuracy, 40);

    Touch("home");
    stage.Run(2);
    EXPECT_EQ(Scene(), "ModeSelect5");
    while (stage.Has<Button>("dialog/take")) Touch("dialog/take"); // rewards of achievements
    Touch("slingshots");
    EXPECT_FALSE(stage.Has<Button>("dialog/take"));
    TouchWhatStays("next");
    WatchAd("dialog/take", false);
    EXPECT_EQ(PlayerDataStore::GetCurrentGunId(), "gun-1");
    stage.Run(5); // until the next advert is loaded
    WatchAd("dialog/take", true);
    EXPECT_EQ(PlayerDataStore::GetCurrentGunId(), "gun-2");
    Touch("dialog/back");
    Touch("column/hand");
    TouchWhatStays("pinwheel cell");
    WatchAd("dialog/advert", true);
    Touch("dialog/back");
}

// A thumb that rests in the middle hits notes on two lanes, but that isn't enough.
TEST_F(SlingshotEvening, IsLostWithoutSteering) {
    for (const char* song : {"slowboat", "sideways"}) {
        OpenSong(stage.app, song, DifficultMode::normal, GameMode::FreePlayShottingGame);
        ASSERT_TRUE(stage.RunUntil([&] { return Scene() == "ShottingGame" && TheRun().isPlaying(); }, 60));
        stage.Press({0.5f, 0.2f});
        ASSERT_TRUE(stage.RunUntil([&] { return !TheRun().isPlaying(); }, 200));
        EXPECT_TRUE(TheRun().healthBar->IsDead()) << song;
        EXPECT_EQ(TheRun().perfectCount, 0) << song << ": a slingshot that only waits hits too early for that";
        stage.Release();
    }
}

TEST_F(SlingshotEvening, ASlingshotThatIsMissingIsLeftOut) {
    const auto config = stage.app.resources.Find<GunsConfig>("guns/GunsConfig");
    config->listGuns[0] = nullptr; // as after a misspelled name
    OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::FreePlayShottingGame);
    EXPECT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
}

}
