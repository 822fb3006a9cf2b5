// Songs with rising notes, and on a wide screen.
#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/talk/dialog.h"
#include "game/modes/orientation/game_landscape_song_ui.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/screens/home/setting_screen.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/playthrough/playthrough.h"
#include <gtest/gtest.h>

namespace turnsong {

class SongInAnotherMode : public testing::Test {
protected:
    SongInAnotherMode() {
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
    }

    const std::string& Scene() const { return stage.app.scenes.ActiveName(); }
    void OpenList(GameMode mode) {
        stage.Load("scenes/ModeSelect5");
        stage.Run(1);
        if (mode == GameMode::FreePlayLandscape) ModeSelectController::ins->OnClickFreePlayLandscape();
        else ModeSelectController::ins->OnClickFreePlay();
        stage.Run(1);
    }
    bool Begins(const char* scene) {
        return stage.RunUntil(
            [&] { return Scene() == scene && GameController::THIS && GameController::THIS->isPlaying(); }, 60);
    }
    bool Sing() {
        const bool isOver = stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return Scene() == "GameResult";
            },
            240);
        stage.Run(6);
        // Waits until the cards of achievements no longer cover the songs.
        stage.RunUntil([&] { return !stage.Has<AchievementNotificationItemController>(); }, 20);
        stage.Run(1);
        while (stage.Has<RewardReceivedPopup>()) stage.Find<RewardReceivedPopup>()->Hide();
        stage.Run(0.5);
        return isOver;
    }
    void SeeErrors() const {
        for (const Log::Line& line : stage.app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
    }

    Stage stage;
    SimulatedPlayer player{stage.app.input};
};

TEST_F(SongInAnotherMode, HasRisingNotesAfterAnAdvert) {
    stage.app.ads.kinds = {AdKind::Rewarded};
    OpenList(GameMode::FreePlay);
    const SongPtr song = TheLevel().listSong.front();
    stage.Tap("open/arrows");
    stage.Run(0.2);
    stage.app.ads.SendEvent(AdEvent::Closed);
    stage.Run(0.2);
    EXPECT_FALSE(song->IsNoteUpUnlocked(GameMode::FreePlay)) << "the advert was left early";
    stage.Tap("open/arrows");
    stage.Run(0.2);
    stage.app.ads.SendEvent(AdEvent::Earned);
    stage.app.ads.SendEvent(AdEvent::Closed);
    stage.Run(0.2);
    EXPECT_EQ(stage.app.settings.GetInt("unlock-note_up-" + song->id), 1);
    stage.app.ads.kinds.clear();
    stage.Run(1);
    stage.Tap("open/play");
    ASSERT_TRUE(Begins("GameDownToUp"));
    EXPECT_TRUE(Sing());
    EXPECT_GT(TheLevel().currentScore, 0);
    SeeErrors();
}

TEST_F(SongInAnotherMode, UnlocksWeeksOnlyForTheSameDirectionOfNotes) {
    OpenSong(stage.app, "blowitout", DifficultMode::easy, GameMode::StoryModeNoteUp);
    const int week = TheLevel().GetCurrentSong()->week;
    for (const SongPtr& song : TheLevel().GetWeekSong(week)) {
        EXPECT_FALSE(TheLevel().IsWeekUnlocked(GameMode::StoryModeNoteUp, week + 1)) << song->id;
        OpenSong(stage.app, song->id, DifficultMode::easy, GameMode::StoryModeNoteUp);
        ASSERT_TRUE(Sing());
    }
    stage.Tap("next");
    stage.Run(2);
    stage.Tap("on");
    stage.Run(1);
    EXPECT_TRUE(TheLevel().IsWeekUnlocked(GameMode::StoryModeNoteUp, week + 1));
    EXPECT_FALSE(TheLevel().IsWeekUnlocked(GameMode::StoryMode, week + 1));
}

TEST_F(SongInAnotherMode, DoesntHideRisingNotesWhileItExplainsHowToHoldThem) {
    OpenSong(stage.app, "tutorial", DifficultMode::normal, GameMode::StoryModeNoteUp);
    const auto isExplained = [&] {
        const auto* talk = stage.game.Find<Dialog>();
        if (talk && talk->object->name.starts_with("tutorial-long-note")) return true;
        player.Step(1 / 60.0);
        return false;
    };
    ASSERT_TRUE(stage.RunUntil(isExplained, 60));
    stage.app.input.ReleaseAll();
    for (const auto& [width, height] : {std::pair(540, 960), {540, 1200}, {1200, 540}}) {
        stage.app.renderer.Resize(width, height);
        stage.app.renderer.TakePicture(stage.game); // updates the layout
        const Object& box = *stage.Find<Button>("screen/box")->object;
        const Vec2 top = Camera::Of(box.layer).ToScreen(box.Get<RectArea>()->World().max);
        const float lowestPart = TheRun().lines[0].height - GameConfig::DEFAULT_BOX_SIZE / 2;
        EXPECT_GT(TheRun().mainCamera->ToScreen({0, lowestPart}).y, top.y) << height;
    }
}

TEST_F(SongInAnotherMode, CanBePlayedOnAWideScreenWithEachTouchLayout) {
    for (const SongPtr& song : TheLevel().listAllSongs) // the result may offer any of them
        PlayerDataStore::SetSongUnlocked(GameMode::FreePlayLandscape, song->id, 1);
    for (const char* way : {"way 1", "way 2", "way 3"}) {
        SCOPED_TRACE(way);
        OpenList(GameMode::FreePlayLandscape);
        stage.Tap("open/play");
        stage.Run(1);
        stage.Tap(way);
        stage.Run(0.3);
        stage.Tap("choice/dialog/play");
        ASSERT_TRUE(Begins("GameLandscape"));
        EXPECT_GT(stage.app.renderer.Width(), stage.app.renderer.Height());
        ASSERT_TRUE(Sing());
        EXPECT_GT(GameController::THIS ? 0 : TheLevel().currentScore, 0);
        EXPECT_LT(stage.app.renderer.Width(), stage.app.renderer.Height());
    }
    stage.Tap("next songs/row/songs/song(Clone)/open/plain/play");
    stage.Run(1);
    stage.Tap("choice/dialog/play");
    EXPECT_TRUE(Begins("GameLandscape")) << "from the result, too";
    stage.game.Find<SettingScreen>(true)->OnRestartApp(); // its button is in the pause
    stage.Run(1);
    EXPECT_LT(stage.app.renderer.Width(), stage.app.renderer.Height());
    SeeErrors();
}

TEST_F(SongInAnotherMode, TurnsTheScreenIfATesterChangesTheModeDuringASong) {
    TheLevel().StartGame(GameMode::FreePlay, "slowboat", false);
    stage.Load("scenes/" + TheLevel().GetSceneGameName());
    for (const auto& [mode, isWide] : {std::pair(GameMode::FreePlayLandscape, true), {GameMode::FreePlay, false}}) {
        ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }, 60));
        TheRun().DebugReplayAs(mode);
        stage.Run(5);
        EXPECT_EQ(stage.app.renderer.Width() > stage.app.renderer.Height(), isWide);
    }
}

TEST_F(SongInAnotherMode, HasRisingNotesOnAWideScreenIfItsRowSaysSo) {
    OpenList(GameMode::FreePlayLandscape);
    auto& row = *stage.Find<GameLandscapeSongUI>();
    Object& arrows =
        *Instantiate(*stage.app.resources.Find<Template>("templates/songs/NoteDirection")->object, row.object);
    row.selectGameNoteDirection = arrows.Get<SelectGameNoteDirection>();
    row.SetInfo("1", row.song);
    EXPECT_FALSE(arrows.IsActive());
    row.selectGameNoteDirection->noteDirection = NoteDirection::DOWN_TO_UP;
    stage.Tap("open/play");
    stage.Run(1);
    stage.Tap("choice/dialog/play");
    EXPECT_TRUE(Begins("GameDownToUpLandscape"));

    const SongPtr bought = TheLevel().FindSong("anytime");
    PlayerDataStore::SetSongUnlocked(GameMode::FreePlayLandscape, bought->id, 1);
    EXPECT_TRUE((SongLock{GameMode::FreePlayNoteUpLandscape, bought}.IsOpen())) << "can be repeated from the result";
}

// Free play with rising notes uses the songs that are unlocked in free play, and sells none of its own. Rising notes
// themselves are unlocked for one song at a time.
struct ResultWithRisingNotes : testing::Test {
    ResultWithRisingNotes() {
        PlayerDataStore::SetPlayGameCount(5);
        PlayerDataStore::SetSongUnlocked(GameMode::FreePlay, "sinking", 1);
        OpenSong(player.app, "sideways", DifficultMode::normal, GameMode::FreePlayNoteUp);
        EXPECT_TRUE(player.RunUntil(isSinging));
        GameController::THIS->EndSong();
        EXPECT_TRUE(player.ComesTo("GameResult"));
        player.Run(11);
        while (player.Has<RewardReceivedPopup>()) player.Touch("dialog/take");
    }

    Playthrough player;
    const std::function<bool()> isSinging = [] { return GameController::THIS && GameController::THIS->isPlaying(); };
};

TEST_F(ResultWithRisingNotes, LeadsToTheNextSongInFreePlay) {
    ASSERT_TRUE(player.Has<Button>("next")) << "the player owns the next song";
    player.Touch("next", 2);
    ASSERT_TRUE(player.RunUntil(isSinging));
    EXPECT_EQ(TheLevel().gameMode, GameMode::FreePlay);
    EXPECT_EQ(TheLevel().listSong, TheLevel().SongsOf(GameMode::FreePlay))
        << "the list should include songs without rising notes";
}

TEST_F(ResultWithRisingNotes, LeadsToARecommendedSongInFreePlay) {
    const char* play = "next songs/row/songs/song(Clone)/open/plain/play";
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<Button>(play); }));
    player.Touch(play, 2);
    ASSERT_TRUE(player.RunUntil(isSinging));
    EXPECT_EQ(TheLevel().gameMode, GameMode::FreePlay);
}

}
