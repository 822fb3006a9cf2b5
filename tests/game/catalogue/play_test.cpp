#include "game/catalogue/saved_week.h"
#include "game/core/storage_registry.h"
#include "tests/game/catalogue/session_test.h"

namespace turnsong {

class Play : public SessionTest {
protected:
    Play() { AddThreeWeeks(); }
};

TEST_F(Play, AStoryLeadsFromWeekToWeekAndEndsWithTheLast) {
    LevelController& session = Start();
    session.StartGame(GameMode::StoryMode, "", false);
    std::string played = IdOf(session.GetCurrentSong());
    for (int i = 0; i < 6; ++i) played += std::string(session.IsClearWeek() ? " | " : " ") + IdOf(session.NextSong());
    EXPECT_EQ(played, "a1 a2 | b1 b2 | c1 c2 | none");
}

TEST_F(Play, AClearedWeekOpensTheNextOneAlsoAfterARestartAndATrialDoesNot) {
    {
        LevelController& session = Start();
        EXPECT_TRUE(session.IsWeekUnlocked(GameMode::StoryMode, 0)) << "the first is open from the start";
        EXPECT_FALSE(session.IsWeekUnlocked(GameMode::StoryMode, 1));

        session.StartGame(GameMode::StoryMode, "a2", true);
        EXPECT_EQ(session.NextSong(), nullptr) << "a trial ends with its week";
        EXPECT_FALSE(session.IsWeekUnlocked(GameMode::StoryMode, 1));

        session.StartGame(GameMode::StoryMode, "a2", false);
        EXPECT_EQ(IdOf(session.NextSong()), "b1");
    }
    LevelController& session = Start();
    EXPECT_TRUE(session.IsWeekUnlocked(GameMode::StoryMode, 1));
    EXPECT_FALSE(session.IsWeekUnlocked(GameMode::StoryMode, 2));
    EXPECT_FALSE(session.IsWeekUnlocked(GameMode::StoryModeNoteUp, 1));
    EXPECT_EQ(session.GetMaxWeekUnlocked(GameMode::StoryMode), 1);
}

TEST_F(Play, AnUnfinishedWeekIsRememberedUntilItIsFinishedOrRestarted) {
    const auto winFirst = [](LevelController& session) {
        session.StartGame(GameMode::StoryMode, "a1", false);
        session.AddScore(10, false);
        SavedWeek::Save();
    };
    winFirst(Start());
    LevelController& session = Start();
    session.SetGameMode(GameMode::StoryMode);
    session.currentWeek = 0;
    ASSERT_TRUE(SavedWeek::Find());
    EXPECT_EQ(IdOf(SavedWeek::Find()->next), "a2");
    EXPECT_EQ(SavedWeek::Find()->score, 10);
    session.currentWeek = 1;
    EXPECT_FALSE(SavedWeek::Find()) << "another week";
    session.currentWeek = 0;
    session.gameDifficultMode = DifficultMode::hell;
    EXPECT_FALSE(SavedWeek::Find()) << "otherwise its last song would pay the reward of hell";
    session.gameDifficultMode = DifficultMode::normal;

    SavedWeek::Find()->RestoreScore();
    GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE = 1;
    session.GetSong("a2")->unlockType = SongUnlockType::BY_COIN;
    EXPECT_FALSE(PlayerDataStore::IsSongUnlocked(GameMode::FreePlay, *session.GetSong("a2")));
    session.ContinueGame(GameMode::StoryMode, "a2", false);
    EXPECT_TRUE(PlayerDataStore::IsSongUnlocked(GameMode::FreePlay, *session.GetSong("a2")))
        << "the player has reached it";
    session.AddScore(5, false);
    EXPECT_EQ(session.weekScore, 15);
    SavedWeek::Save();
    EXPECT_FALSE(SavedWeek::Find()) << "that was its last song";

    session.gameDifficultMode = DifficultMode::easy;
    winFirst(session);
    LevelController& later = Start();
    later.SetGameMode(GameMode::StoryMode);
    later.currentWeek = 0;
    EXPECT_TRUE(SavedWeek::Find()) << "a restart selects the difficulty of the unfinished week";
    later.ReplaySong();
    EXPECT_FALSE(SavedWeek::Find());
}

TEST_F(Play, EachWeekIsRememberedOnEachDifficulty) {
    LevelController& session = Start();
    const auto begin = [&](const char* song, DifficultMode difficulty) {
        session.gameDifficultMode = difficulty;
        session.StartGame(GameMode::StoryMode, song, false);
    };
    const auto saved = [&](int week, DifficultMode difficulty) {
        session.currentWeek = week;
        session.gameDifficultMode = difficulty;
        return SavedWeek::Find().has_value();
    };
    begin("a1", DifficultMode::hard);
    SavedWeek::Save();
    begin("b1", DifficultMode::hard);
    SavedWeek::Save();
    EXPECT_TRUE(saved(0, DifficultMode::hard)) << "a song of another week was won";
    begin("a1", DifficultMode::easy);
    SavedWeek::Save();
    EXPECT_TRUE(saved(0, DifficultMode::hard)) << "the song was won on another difficulty";
    begin("a1", DifficultMode::easy);
    SavedWeek::Forget(); // as after a lost song
    EXPECT_FALSE(saved(0, DifficultMode::easy));
    EXPECT_TRUE(saved(0, DifficultMode::hard));
    session.eventService.selectedEvent = std::make_shared<EventDataMaster>();
    session.eventService.selectedEvent->eventWeeksData = {{.weekId = "b"}};
    session.PrepareListSong(); // an event with this week has begun, so the story doesn't show the week
    SavedWeek::ForgetAll();
    EXPECT_FALSE(saved(0, DifficultMode::hard));
    EXPECT_FALSE(saved(1, DifficultMode::hard));
}

TEST_F(Play, WeeksFollowTheirAuthoredRelationships) {
    catalogue->weeksRelationships = {
        {.weekId = "a", .nextWeeksId = {"c", "gone", "b"}, .nextWeeksIdCanUnlock = {"c", "gone"}}, {.weekId = "b"}};
    LevelController& session = Start();
    EXPECT_EQ(session.GetNextWeeks(0), (std::vector{1, 2}));
    EXPECT_EQ(session.GetNextWeekIdCanUnlock(0), "c");
    EXPECT_TRUE(log.Has("there is no week \"gone\""));
    for (int week : {1, 2, 7}) {
        EXPECT_EQ(session.GetNextWeek(week), -1);
        EXPECT_EQ(session.GetNextWeekId(week), "");
    }
    session.StartGame(GameMode::StoryMode, "a2", false);
    EXPECT_EQ(IdOf(session.NextSong()), "c1");
    session.currentWeek = 1;
    session.StartGame(GameMode::StoryMode, "b2", false);
    EXPECT_EQ(session.NextSong(), nullptr) << "it opens no week";
    EXPECT_FALSE(session.IsWeekUnlocked(GameMode::StoryMode, 1));
}

TEST_F(Play, AWeekThatIsAddedLaterIsOpenIfTheOneBeforeIsCleared) {
    const auto clearTheFirst = [](LevelController& session) {
        session.StartGame(GameMode::StoryMode, "a2", false);
        session.AddScore(1, false);
        session.ClearWeek();
        return session.NextSong();
    };
    auto event = std::make_shared<EventDataMaster>();
    event->eventId = "party";
    event->eventWeeksData = {{.weekId = "b"}};
    catalogue->eventDataMasters = {event};
    EXPECT_EQ(IdOf(clearTheFirst(Start())), "c1") << "the next week belongs to an event";
    catalogue->eventDataMasters.clear();
    EXPECT_TRUE(Start().IsWeekUnlocked(GameMode::StoryMode, 1));

    settings.DeleteAll();
    const auto all = catalogue->listSong;
    catalogue->listSong.resize(2);
    EXPECT_EQ(clearTheFirst(Start()), nullptr);
    catalogue->listSong = all;
    EXPECT_TRUE(Start().IsWeekUnlocked(GameMode::StoryMode, 1));
    EXPECT_FALSE(Start().IsWeekUnlocked(GameMode::StoryMode, 2));
}

TEST_F(Play, AModeSkipsWeeksThatItCannotPlay) {
    for (const SongPtr& song : catalogue->listSong) song->hasNoteUpMode = song->weekId != "b";
    LevelController& session = Start();
    session.StartGame(GameMode::StoryModeNoteUp, "a2", false);
    EXPECT_EQ(IdOf(session.NextSong()), "c1");
}

TEST_F(Play, ASongOpenedByNameIsPlayedInItsOwnWeek) {
    LevelController& session = Start();
    session.StartGame(GameMode::StoryMode, "b2", false);
    EXPECT_EQ(session.currentWeek, 1);
    EXPECT_EQ(IdOf(session.NextSong()), "c1");
}

TEST_F(Play, FreePlayContinuesToTheLastSongAndRepeatsIt) {
    LevelController& session = Start();
    session.StartGame(GameMode::FreePlay, "c1(Clone)", false);
    EXPECT_EQ(session.currentWeek, 2);
    EXPECT_EQ(IdOf(session.NextSong()), "c2");
    EXPECT_EQ(IdOf(session.NextSong()), "c2");
    session.StartGame(GameMode::FreePlay, "gone", false);
    EXPECT_TRUE(log.Has("Can not find level id gone"));
    EXPECT_EQ(IdOf(session.GetCurrentSong()), "a1");
    EXPECT_EQ(session.PreviousSong(), nullptr);

    GameConfig::MAX_WEEK_SHOW_IN_GAME = 0;
    session.StartGame(GameMode::FreePlay, "a2", false);
    EXPECT_EQ(session.NextSong(), nullptr) << "later weeks aren't shown yet";
}

TEST_F(Play, AWeekEventRemembersItsOwnProgress) {
    auto event = std::make_shared<EventDataMaster>();
    event->eventId = "party";
    event->eventWeeksData = {{.weekId = "c"}, {.weekId = "a"}};
    catalogue->eventDataMasters = {event};
    LevelController& session = Start();
    session.EnterEventMode();
    EXPECT_EQ(session.gameMode, GameMode::FreePlay) << "no event was selected";
    session.eventService.SelectEvent("party");
    session.EnterEventMode();
    session.StartGame(GameMode::EventMode, "", false);
    EXPECT_EQ(IdOf(session.GetCurrentSong()), "c1");
    session.KeepEventWeek();
    EXPECT_EQ(session.GetCurrentWeekUnlock(), 0);
    EXPECT_EQ(IdOf(session.NextSong()), "c2");
    session.KeepEventWeek();
    EXPECT_EQ(session.GetCurrentWeekUnlock(), 1)
        << "saved before the next song, in case the game is closed on the result screen";
    EXPECT_EQ(session.NextSong(), nullptr);
    session.QuitEventMode();
    EXPECT_EQ(session.GetCurrentWeekUnlock(), 0);
    session.EnterEventMode();
    EXPECT_EQ(session.currentWeek, 1);
    session.StartGame(GameMode::EventMode, "", false);
    EXPECT_EQ(IdOf(session.GetCurrentSong()), "a1");
}

TEST_F(Play, AReplayedStoryWeekBeginsWithItsFirstSong) {
    LevelController& session = Start();
    session.currentWeek = 1;
    session.StartGame(GameMode::StoryMode, "b2", false);
    session.AddScore(10, false);
    EXPECT_EQ(IdOf(session.ReplaySong()), "b1");
    EXPECT_EQ(session.currentScore, 0);
    session.StartGame(GameMode::FreePlay, "b2", false);
    EXPECT_EQ(IdOf(session.ReplaySong()), "b2");
}

TEST_F(Play, AReplayKeepsTheItemsThatWereChosenForTheSong) {
    LevelController& session = Start();
    session.StartGame(GameMode::FreePlay, "b2", false);
    for (const char* prefix : {"OP-", "MAP-"}) PlayerStorage::InUse.Set(prefix, "b1");
    for (const char* prefix : {"OP-", "MAP-", "SONG-"}) session.TakeOneTimeChoice(prefix);
    EXPECT_FALSE(PlayerStorage::InUse.Has("OP-"));
    PlayerStorage::InUse.Set("MAP-", "c1"); // the wardrobe can be visited in between
    session.ReplaySong();
    EXPECT_EQ(PlayerStorage::InUse("OP-"), "b1");
    EXPECT_EQ(PlayerStorage::InUse("MAP-"), "c1");
    EXPECT_FALSE(PlayerStorage::InUse.Has("SONG-"));

    EXPECT_EQ(session.TakeOneTimeChoice("OP-"), "b1");
    session.StartGame(GameMode::FreePlay, "b1", false);
    session.ReplaySong();
    EXPECT_FALSE(PlayerStorage::InUse.Has("OP-")) << "it was for the other song";
}

TEST_F(Play, JumpingToAnotherSongReloadsTheRunningGame) {
    LevelController& session = Start();
    int loads = 0;
    session.onLevelChanged.Add(ForEver(), [&] { ++loads; });
    session.ChangeLevelId("b1");
    session.NextLevel();
    EXPECT_EQ(IdOf(session.GetCurrentSong()), "b2");
    session.ChangeWeek(2);
    EXPECT_EQ(IdOf(session.GetCurrentSong()), "c1");
    session.ChangeLevel(99);
    session.ChangeWeek(99);
    EXPECT_EQ(loads, 3);
}

TEST_F(Play, EachModeHasItsScene) {
    LevelController& session = Start();
    const std::pair<GameMode, const char*> scenes[] = {{GameMode::StoryMode, "Game"},
                                                       {GameMode::Food, "GameFood"},
                                                       {GameMode::TwoZorbel, "GameTwoZorbel"},
                                                       {GameMode::StoryModeNoteUp, "GameDownToUp"}};
    for (const auto& [mode, scene] : scenes) {
        session.gameMode = mode;
        EXPECT_EQ(session.GetSceneGameName(), scene);
    }
    session.gameMode = GameMode::Challenge;
    session.gameModeChallenge = GameMode::FreePlayNoteUp;
    EXPECT_EQ(session.GetSceneGameName(), "GameChallengeDownToUp");
    session.gameModeChallenge = GameMode::TwoZorbel;
    EXPECT_EQ(session.GetSceneGameName(), "GameChallengeTwoZorbel") << "the log names the scene that is missing";
}

TEST_F(Play, EachModeHasItsRules) {
    LevelController& session = Start();
    session.gameMode = GameMode::CharacterTestV2;
    EXPECT_TRUE(session.IsIgnoreHealthChangeFromTool());
    session.gameMode = GameMode::Challenge;
    session.gameModeChallenge = GameMode::CharacterTestV2;
    EXPECT_FALSE(session.IsIgnoreHealthChangeFromTool());
    EXPECT_TRUE(session.HasGhostTappingItem());
    session.gameModeChallenge = GameMode::PlinkaroFreePlay;
    EXPECT_TRUE(session.IsIgnoreHealthChangeFromTool());
    EXPECT_FALSE(session.HasGhostTappingItem());
    EXPECT_FALSE(session.HasLuckyStarBoostItem()) << "the hopping mode has none";
    session.gameModeChallenge = GameMode::FreePlay;
    EXPECT_TRUE(session.HasLuckyStarBoostItem());
    session.gameMode = GameMode::PlinkaroFreePlay;
    EXPECT_FALSE(session.HasLuckyStarBoostItem());
    EXPECT_EQ(session.GetSongIdKey("x"), "-2zorbelx");
    EXPECT_EQ(LevelController::GetDifficultyText(DifficultMode::hell), "-hard") << "hell plays the hard chart";
    EXPECT_EQ(LevelController::GetDifficultyText(DifficultMode::normal), "");
}

TEST_F(Play, TheFirstStageOfAWeekIsPreloaded) {
    LevelController& session = Start();
    auto stage = std::make_shared<Template>();
    The<Resources>().Add("maps/a1", stage);
    std::string answers;
    const auto note = [&](bool isLoaded) { answers += isLoaded ? '1' : '0'; };
    const auto pass = [&](float seconds) {
        for (float t = 0; t < seconds; t += 0.1f) session.object->game->Frame(0.1);
    };

    session.LoadMapData(note);
    pass(0.5f);
    session.LoadMapData(note); // restarts the delay before the load
    pass(0.8f);
    EXPECT_EQ(answers, "");
    pass(0.5f);
    EXPECT_EQ(answers, "1");
    EXPECT_EQ(session.mapPreload, stage);
    session.LoadMapData(note);
    EXPECT_EQ(answers, "11") << "it is loaded already";

    session.currentWeek = 1;
    session.LoadMapData(note);
    EXPECT_EQ(session.mapPreload, nullptr);
    pass(1.5f);
    EXPECT_EQ(answers, "110") << "there is no such stage";
}

TEST_F(Play, ScoresAddUpByRunAndWeek) {
    LevelController& session = Start();
    int posted = 0;
    session.onNewBestScore.Add(ForEver(), [&](const Song&, int score) { posted = score; });
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Ada");

    session.currentWeek = 1;
    session.StartGame(GameMode::StoryMode, "b1", false);
    session.AddScore(100, true);
    EXPECT_EQ(posted, 100);
    session.NextSong();
    session.AddScore(50, false);
    EXPECT_EQ(session.weekScore, 150);
    session.NextSong();
    session.AddScore(7, true);
    EXPECT_EQ(session.weekScore, 7);
    EXPECT_EQ(session.currentScore, 157);
    EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::StoryMode, "mode-story"), 157);
    EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::StoryMode, "week-b"), 150);
    EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::FreePlay, "b1"), 100) << "free play shows it too";
    EXPECT_EQ(session.GetHighScore(0, "whatever"), 157);

    posted = 0;
    session.currentSongId = 2;
    session.AddScore(99, true);
    EXPECT_EQ(posted, 0);
    session.AddScore(100, true);
    EXPECT_EQ(posted, 100) << "posted again, as the leaderboard may lack it: the player may have chosen a name since";
    session.isBotPlay = true;
    session.AddScore(1000, true);
    EXPECT_EQ(session.currentScore, 356);
}

TEST_F(Play, AClearedWeekPaysOnce) {
    catalogue->listSong[1]->numCoinBonusHard = 40;
    LevelController& session = Start();
    session.gameDifficultMode = DifficultMode::hard;
    session.StartGame(GameMode::StoryMode, "a2", false);
    session.AddScore(1, false);
    const int coins = PlayerDataStore::GetCoins();
    session.ClearWeek();
    session.ClearWeek();
    session.NextSong();
    session.ClearWeek();
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins + 10 + 40);
    session.StartGame(GameMode::StoryMode, "a2", false);
    session.AddScore(1, false);
    session.ClearWeek();
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins + 2 * (10 + 40)) << "the week was played again";
}

TEST_F(Play, TheFirstWeekOfALargeModIsOpen) {
    for (const SongPtr& song : catalogue->listSong) song->modId = "mod";
    EXPECT_TRUE(Start().IsWeekUnlocked(GameMode::EventMode, 0));
    catalogue->listSong[5]->modId = catalogue->listSong[4]->modId = "";
    EXPECT_FALSE(Start().IsWeekUnlocked(GameMode::EventMode, 0)) << "two weeks are too few";
}

TEST_F(Play, OldWeekScoresAreTakenOverOnce) {
    settings.SetInt("high_score_StoryMode_week-1", 30);
    Start();
    EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::StoryMode, "week-b"), 30);
    settings.SetInt("high_score_StoryMode_week-1", 60);
    Start();
    EXPECT_EQ(PlayerDataStore::GetHighScore(GameMode::StoryMode, "week-b"), 30);
}

}
