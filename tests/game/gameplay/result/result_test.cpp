#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/gameplay/result/vesk_game_result.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/play_activities.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class PlayListener : public Component, public IGameActivityHandler {
public:
    std::string heard;

    void Handle(const GameActivity& activity) override {
        const auto finished = dynamic_cast<const FinishedGameActivity*>(&activity);
        heard += finished ? "won " + finished->Recorder->songId : "lost";
    }
    bool Accepts(const GameActivity& activity) const override {
        return IsOneOf<FinishedGameActivity, LostGameActivity>(this, activity);
    }

protected:
    void Start() override { GameActivityCenter::Instance().Register(*this); }

    FIELDS(PlayListener, Component)
};
REGISTER(PlayListener)

// The result scene. The catalogue has two weeks: one with the songs a and b, and one with c.
class Result : public testing::Test {
protected:
    Result() {
        GameConfig::Reset();
        GameConfig::GET_MORE_COIN_BY_ADS_ENABLE = 0;
        GameConfig::IS_CALL_API_REQUEST = 0; // hides the leaderboards
        PlayerDataStore::ResetFlags();
        auto catalogue = std::make_shared<SongData>();
        for (const auto& [id, week] : {std::pair("a", "w1"), {"b", "w1"}, {"c", "w2"}}) {
            auto song = std::make_shared<Song>(id, "", std::string("Song ") + id, "Mo", false, false, true, false);
            song->weekId = week;
            catalogue->listSong.push_back(song);
        }
        stage.app.resources.Add("SongData", catalogue);
        for (const std::string path : {"scenes/Game", "scenes/GameCharTestSimulatorV2", "scenes/ModeSelect5", "maps/b"}) {
            auto empty = std::make_shared<Template>();
            empty->object = std::make_unique<Object>(path.substr(path.find('/') + 1));
            stage.app.resources.Add(path, empty);
        }
        level = stage.game.root.AddNew("session")->Add<LevelController>();
    }

    void Play(GameMode mode, const char* song, GameResultType result = GameResultType::WIN) {
        level->StartGame(mode, song, false);
        level->AddScore(1234, true);
        const auto record = std::make_shared<MatchRecorder>(song, 0, "w1", DifficultMode::normal);
        record->perfectCount = 7;
        record->missCount = 1;
        record->accuracy = 87.5f;
        record->rating = 5;
        DataTransaction& data = DataTransaction::Instance();
        data.Take(record);
        data.gameResult = result;
        data.coinBonus = 10;
        stage.Load("scenes/GameResult");
        stage.Run(0.4); // until the loading screen has gone
    }
    std::string Text(const char* label) { return stage.Find<Label>(label)->text; }
    std::string Buttons() {
        std::string all;
        for (Button* button : stage.game.FindAll<Button>()) all += (all.empty() ? "" : ", ") + button->object->name;
        return all;
    }
    bool Reaches(const char* scene) {
        return stage.RunUntil([&] { return stage.app.scenes.ActiveName() == scene; }, 5);
    }

    Stage stage;
    LevelController* level;
};

TEST_F(Result, ShowsItsLinesOneByOneWhileTheButtonsWork) {
    Play(GameMode::FreePlay, "a");
    EXPECT_EQ(Text("outcome"), "<color=#FBEF73>VICTORY</color>");
    EXPECT_EQ(Text("score"), "<color=#0A09AB>000000</color>1234");
    EXPECT_EQ(Text("amount"), "10");
    EXPECT_TRUE(stage.Has<Label>("record"));
    EXPECT_EQ(Text("lines"), "");
    stage.Run(0.2);
    EXPECT_EQ(Text("lines"), "TOTAL NOTES  8\n");
    stage.Run(0.535);
    EXPECT_EQ(Text("lines"), "TOTAL NOTES  8\n<color=#53A562>PERFECT        7</color> \n");
    EXPECT_EQ(Buttons(), "next, again, home");
    stage.Tap("next");
    ASSERT_TRUE(Reaches("Game"));
    EXPECT_EQ(level->GetCurrentSong()->id, "b");
}

TEST_F(Result, LeadsToAReplayOrHome) {
    Play(GameMode::FreePlay, "a", GameResultType::LOSE);
    EXPECT_EQ(Buttons(), "again, practice, home");
    stage.Tap("again");
    ASSERT_TRUE(Reaches("Game"));
    EXPECT_EQ(level->GetCurrentSong()->id, "a");

    Play(GameMode::FreePlay, "a", GameResultType::LOSE);
    stage.Tap("practice");
    ASSERT_TRUE(Reaches("Game"));
    EXPECT_TRUE(level->IsPracticeMode());

    Play(GameMode::FreePlay, "a");
    stage.Tap("home");
    EXPECT_TRUE(Reaches("ModeSelect5"));
}

TEST_F(Result, OfACappellaLeadsToTheSameSongOrToTheSingers) {
    DataTransaction::Instance().singerName = "Ro";
    Play(GameMode::CharacterTestV2, "a");
    EXPECT_EQ(Buttons(), "again, singers");
    EXPECT_TRUE(Text("song").starts_with("Ro - Song a"));
    stage.Tap("again");
    ASSERT_TRUE(Reaches("GameCharTestSimulatorV2"));
    EXPECT_EQ(level->GetCurrentSong()->id, "a");
}

TEST_F(Result, TheLastSongOfAStoryWeekClearsIt) {
    Play(GameMode::StoryMode, "b");
    EXPECT_EQ(Buttons(), "leave, next");
    EXPECT_EQ(Text("next/label"), "Carry on") << "the week has no next song";
    const int coins = PlayerDataStore::GetCoins();
    stage.Tap("next");
    stage.Run(3);
    EXPECT_TRUE(Text("week").starts_with("MO - NORMAL\nScore:"));
    EXPECT_EQ(Text("songs"), "<color=#FBEF73>MO</color>\nSong c");
    EXPECT_TRUE(level->IsWeekCompleted(GameMode::StoryMode, 0));
    const int paid = PlayerDataStore::GetCoins();
    EXPECT_GT(paid, coins) << "paid at once, in case the game is closed now";
    stage.Tap("on");
    ASSERT_TRUE(Reaches("Game"));
    EXPECT_EQ(level->GetCurrentSong()->id, "c");
    EXPECT_EQ(PlayerDataStore::GetCoins(), paid);
    EXPECT_TRUE(level->IsWeekUnlocked(GameMode::StoryMode, 1));
}

TEST_F(Result, TheLastSongOfAnEventOffersNoNextOne) {
    const auto event = std::make_shared<EventDataMaster>();
    event->eventId = "ball";
    event->eventWeeksData = {{.weekId = "w1"}};
    level->songData->eventDataMasters = {event};
    level->eventService.SelectEvent("ball");
    level->EnterEventMode();
    for (const auto& [song, next] : {std::pair("a", "Next song"), {"b", "Carry on"}}) {
        Play(GameMode::EventMode, song);
        EXPECT_EQ(Text("next/label"), next);
    }
}

TEST_F(Result, TheBackKeyLeadsHomeAndTheNextWeekIsOpen) {
    // The back key is pressed on the result the first time, and on the panel of the cleared week the second time.
    for (const char* button : {"", "next"}) {
        level->SetWeekUnlockStatus(GameMode::StoryMode, 1, false);
        Play(GameMode::StoryMode, "b");
        level->ClearWeek(); // as a run does
        if (*button) stage.Tap(button);
        stage.Run(0.5);
        stage.app.input.PressKey(Key::Back);
        stage.app.input.ReleaseKey(Key::Back);
        ASSERT_TRUE(Reaches("ModeSelect5")) << button;
        EXPECT_TRUE(level->IsWeekUnlocked(GameMode::StoryMode, 1)) << button;
    }
}

TEST_F(Result, OnlyABetterScoreThanBeforeIsARecord) {
    level->StartGame(GameMode::FreePlay, "a", false);
    stage.Load("scenes/GameResult");
    stage.Run(0.4);
    EXPECT_FALSE(stage.Has<Label>("record"));
    PlayerDataStore::SetHighScoreIfHigher(GameMode::FreePlay, "a", 1235);
    Play(GameMode::FreePlay, "a");
    EXPECT_FALSE(stage.Has<Label>("record")) << "one point below the best score";
}

TEST_F(Result, AFinishedRunIsAnnouncedOnce) {
    const auto listener = stage.game.root.AddNew("achievements")->Add<PlayListener>();
    Play(GameMode::FreePlay, "a");
    stage.Run(8);
    EXPECT_EQ(listener->heard, "won a");
    Play(GameMode::FreePlay, "a", GameResultType::LOSE);
    EXPECT_EQ(listener->heard, "won alost");
}

TEST_F(Result, OpensEvenIfNothingWasPlayed) {
    stage.Load("scenes/GameResult");
    stage.Run(8);
    EXPECT_EQ(Text("outcome"), "<color=#FF1300>DEFEAT</color>");
    EXPECT_TRUE(Text("lines").starts_with("TOTAL NOTES  0\n"));
    EXPECT_EQ(DataTransaction::Instance().matchRecorder->songId, "1");
}

TEST_F(Result, ALockedNextSongCostsAdsOrCoins) {
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
    PlayerDataStore::SetSongUnlocked(GameMode::FreePlay, "a", 1);
    level->GetSong("b")->unlockType = SongUnlockType::ALL;
    level->GetSong("b")->numCoinUnlock = 50;
    Play(GameMode::FreePlay, "a");
    PlayerDataStore::SetCoins(49);
    EXPECT_EQ(Buttons(), "ad for next, coins for next, again, home");
    EXPECT_EQ(Text("ad for next/number"), "x3");
    EXPECT_EQ(Text("coins for next/number"), "50");
    stage.Tap("ad for next");
    stage.Run(1);
    EXPECT_EQ(PlayerDataStore::GetSongAdsWatched(GameMode::FreePlay, "b"), 0) << "there was no ad";
    stage.Tap("coins for next");
    stage.Run(1);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 49) << "one coin too few";
    PlayerDataStore::SetCoins(50);
    stage.Tap("coins for next");
    ASSERT_TRUE(Reaches("Game"));
    EXPECT_EQ(PlayerDataStore::GetCoins(), 0);
    EXPECT_TRUE(PlayerDataStore::IsSongIdUnlocked(GameMode::FreePlay, "b"));
}

TEST_F(Result, ANextSongThatCannotBeDownloadedCostsNothing) {
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
    stage.app.ads.kinds = {AdKind::Rewarded};
    level->GetSong("c")->unlockType = SongUnlockType::ALL;
    level->GetSong("c")->numCoinUnlock = 50;
    level->GetSong("c")->isIncludeInBuild = false;
    Play(GameMode::FreePlay, "b");
    PlayerDataStore::SetCoins(50);
    for (const char* price : {"coins for next", "ad for next"}) {
        stage.Tap(price);
        stage.Run(2);
        EXPECT_EQ(PlayerDataStore::GetCoins(), 50);
        EXPECT_TRUE(stage.app.ads.shown.empty());
    }
}

TEST_F(Result, ASongThatNeedsNoAdsIsOpen) {
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
    for (const char* song : {"a", "b"}) level->GetSong(song)->unlock = true;
    Play(GameMode::FreePlay, "a");
    EXPECT_EQ(Buttons(), "next, again, home");
}

// If another try cost an ad, that would also unlock the song itself, whatever its price.
TEST_F(Result, APlayWithOwnMusicCanBeRepeatedWithoutUnlockingTheSong) {
    level->GetSong("a")->unlockType = SongUnlockType::BY_COIN;
    level->GetSong("a")->numCoinUnlock = 300;
    for (const auto& [music, buttons] : {std::pair(std::shared_ptr<Sound>(), "next, ad for again, home"),
                                         {std::make_shared<Sound>(), "next, again, home"}}) {
        level->BeginPlay({.customAudioClip = music});
        Play(GameMode::FreePlay, "a");
        EXPECT_EQ(Buttons(), buttons);
    }
}

TEST_F(Result, TwoQuickPressesCountOnce) {
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
    PlayerDataStore::SetSongUnlocked(GameMode::FreePlay, "a", 1);
    for (const char* song : {"b", "c"}) {
        level->GetSong(song)->unlockType = SongUnlockType::ALL;
        level->GetSong(song)->numCoinUnlock = 50;
    }
    Play(GameMode::FreePlay, "a");
    PlayerDataStore::SetCoins(120);
    VeskGameResult& result = *stage.Find<VeskGameResult>();
    result.OnClickButtonUnlockByCoinAndNext();
    result.OnClickButtonUnlockByCoinAndNext();
    result.OnClickBtnNext();
    result.OnClickBtnHome();
    EXPECT_EQ(PlayerDataStore::GetCoins(), 70);
    ASSERT_TRUE(Reaches("Game"));
    EXPECT_EQ(level->GetCurrentSong()->id, "b");
}

TEST_F(Result, AsksForAReviewAfterAGoodRunOnceADay) {
    stage.app.settings.SetText("last_time_show_rate_game", "yesterday, I think");
    Play(GameMode::FreePlay, "a", GameResultType::LOSE);
    EXPECT_EQ(stage.app.device.reviewRequests, 0);
    Play(GameMode::FreePlay, "a");
    EXPECT_EQ(stage.app.device.reviewRequests, 1) << "an unreadable date counts as never";
    Play(GameMode::FreePlay, "a");
    EXPECT_EQ(stage.app.device.reviewRequests, 1);
    PlayerDataStore::SetLastRateGameShowTime(GameClock::Now() - std::chrono::hours(24));
    Play(GameMode::FreePlay, "a");
    EXPECT_EQ(stage.app.device.reviewRequests, 2);
}

}
