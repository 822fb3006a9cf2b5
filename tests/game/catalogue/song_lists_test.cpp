#include "engine/store/archive.h"
#include "tests/game/catalogue/session_test.h"

namespace turnsong {

class SongLists : public SessionTest {
protected:
    std::string Prices() {
        std::string text;
        for (const SongPtr& song : catalogue->listSong)
            text += Format("{}{} ", song->unlockType == SongUnlockType::BY_COIN ? "c" : "a", song->numCoinUnlock);
        return text;
    }
    void AddEvent(std::vector<std::string> weekIds, const char* start = "", const char* end = "") {
        auto event = std::make_shared<EventDataMaster>();
        event->eventId = "party";
        for (const std::string& id : weekIds) event->eventWeeksData.push_back({.weekId = id});
        event->startTime = start;
        event->endTime = end;
        catalogue->eventDataMasters.push_back(event);
    }
};

TEST_F(SongLists, EveryFifthSongCostsCoinsAndThePriceFollowsRemoteValues) {
    for (int i = 0; i <= 25; ++i) AddSong(std::to_string(i), "w");
    catalogue->listSong[4]->unlockType = SongUnlockType::BY_COIN;
    catalogue->listSong[4]->numCoinUnlock = 7;
    catalogue->listSong[6]->unlockType = SongUnlockType::BY_EVENT;
    LevelController& session = Start();

    const auto price = [&](int i) { return catalogue->listSong[i]->numCoinUnlock; };
    EXPECT_EQ((std::vector{price(5), price(10), price(15), price(20), price(25)}),
              (std::vector{120, 180, 240, 300, 300}));
    EXPECT_EQ(price(4), 7);
    EXPECT_EQ(catalogue->listSong[6]->unlockType, SongUnlockType::BY_ADS);

    GameConfig::NUM_COIN_UNLOCK_EACH_SONG = 200;
    session.OnRemoteConfigLoaded();
    EXPECT_EQ((std::vector{price(4), price(5), price(10)}), (std::vector{7, 200, 260}));

    GameConfig::IS_COIN_SYSTEM_ENABLED = 0;
    session.OnRemoteConfigLoaded();
    EXPECT_EQ(catalogue->listSong[6]->unlockType, SongUnlockType::BY_EVENT) << "authored values come back";
}

TEST_F(SongLists, DoNotChangeUntilTheResultScreenIsLeft) {
    AddThreeWeeks();
    LevelController& session = Start();
    session.StartGame(GameMode::FreePlay, "b2", false);
    const auto enter = [](const char* name) {
        auto scene = std::make_shared<Template>();
        scene->object = std::make_unique<Object>(name);
        The<Resources>().Add(std::string("scenes/") + name, scene);
        The<Scenes>().Load(name);
        The<Scenes>().Step();
    };
    auto other = std::make_shared<SongData>();
    other->listSong = {catalogue->listSong[0]};
    for (const char* scene : {"GameLandscape", "GameChallenge", "GameResult1"}) {
        enter(scene);
        session.PrepareListSong(other);
        EXPECT_EQ(IdOf(session.GetCurrentSong()), "b2") << scene;
        EXPECT_FALSE(session.CanUpdateListSongInScene(scene));
    }
    enter("LevelSelectShottingGame");
    EXPECT_TRUE(session.CanUpdateListSongInScene("LevelSelectShottingGame"));
    session.PrepareListSong();
    EXPECT_EQ(Ids(session.listSong), "a1");
}

TEST_F(SongLists, ARemoteOrderRenumbersTheWeeksAndKeepsTheCurrentSong) {
    AddThreeWeeks();
    catalogue->listSong[4]->modId = catalogue->listSong[5]->modId = "mod";
    LevelController& session = Start();
    session.StartGame(GameMode::StoryMode, "b2", false);
    session.currentWeek = 1;
    session.AddScore(10, false);

    GameConfig::LIST_MOD_ID_SORTED = "b";
    session.OnRemoteConfigLoaded();
    EXPECT_EQ(session.currentWeek, 0);
    session.AddScore(5, false);
    EXPECT_EQ(session.weekScore, 15) << "it is the same week";

    GameConfig::LIST_MOD_ID_SORTED = "mod,b";
    session.OnRemoteConfigLoaded();
    EXPECT_EQ(Ids(session.listSong), "c1 c2 b1 b2 a1 a2");
    EXPECT_EQ(IdOf(session.GetCurrentSong()), "b2");
    EXPECT_EQ(session.GetWeekIdByWeek(0), "c");
    EXPECT_EQ(session.GetWeekIdByWeek(session.currentWeek), "b");
}

TEST_F(SongLists, EachModeHasItsOwn) {
    AddThreeWeeks();
    catalogue->listSong[0]->isFreePlayOnly = true;
    catalogue->listSong[1]->hasNoteUpMode = false;
    AddEvent({"c", "b"}, "2026-12-25T10:00:00Z", "2026-12-25T11:00:00Z");
    LevelController& session = Start();
    const std::pair<GameMode, const char*> lists[] = {
        {GameMode::FreePlay, "a1 a2"},   {GameMode::StoryMode, "a2"},
        {GameMode::StoryModeNoteUp, ""}, {GameMode::FreePlayNoteUp, "b1 b2 c1 c2"},
        {GameMode::Food, "a1 a2"},       {GameMode::CharacterTest, ""}};
    for (const auto& [mode, ids] : lists) {
        session.SetGameMode(mode);
        EXPECT_EQ(Ids(session.listSong), ids) << NameOf(mode);
    }

    session.eventService.SelectEvent("party");
    session.EnterEventMode();
    EXPECT_EQ(Ids(session.listSong), "c1 c2 b1 b2") << "in the order of the event";
    EXPECT_EQ(session.listSong.front()->week, 0);
    EXPECT_EQ(catalogue->listSong[4]->week, 2) << "the catalogue's own song keeps its number";
    EXPECT_EQ(session.eventId, "party");

    session.QuitEventMode();
    PassHours(1);
    session.UpdateListSong();
    EXPECT_EQ(Ids(session.listSong), "a2 b1 b2 c1 c2") << "the event is over";
}

TEST_F(SongLists, AToolReplacesTheSongsOfAWeek) {
    AddThreeWeeks();
    LevelController& session = Start();
    const std::pair<const char*, const char*> changes[] = {{"b:c2,gone,a1", "a1 a2 c2 a1 c1 c2"},
                                                           {"nowhere:a1", "a1 a2 b1 b2 c1 c2"},
                                                           {"no colon", "a1 a2 b1 b2 c1 c2"},
                                                           {"all:b2,a1", "b2 a1"}};
    for (const auto& [change, ids] : changes) {
        session.UpdateListSong();
        session.ChangeListSongWeek(change);
        EXPECT_EQ(Ids(session.listSong), ids) << change;
    }
}

TEST_F(SongLists, AMissingSongIsNull) {
    LevelController& empty = Start();
    EXPECT_EQ(empty.GetCurrentSong(), nullptr);
    EXPECT_EQ(empty.GetSongByIndex(3), nullptr);
    EXPECT_EQ(empty.SetRandomSong(), nullptr);
    EXPECT_EQ(empty.NextSong(), nullptr);
    EXPECT_EQ(empty.GetMaxWeekLocal(), 0);

    AddThreeWeeks();
    LevelController& session = Start();
    EXPECT_EQ(session.GetSong("gone"), nullptr);
    EXPECT_EQ(session.GetCurrentSongIndex("gone"), -1);
    EXPECT_EQ(session.GetCurrentSongIndex("2"), 1) << "a part of an id is enough";
    EXPECT_EQ(IdOf(session.GetSongByIndex(-1)), "c2");
    session.currentSongId = -1;
    EXPECT_EQ(session.GetCurrentSong(), nullptr);
    EXPECT_EQ(IdOf(session.GetNextSong()), "a1");
}

TEST_F(SongLists, KeepTheFirstOfTwoSongsWithOneId) {
    AddSong("a1", "a");
    AddSong("a1", "a")->songName = "A copied row";
    AddSong("a2", "a");
    LevelController& session = Start();
    session.StartGame(GameMode::StoryMode, "a1", false);
    EXPECT_EQ(IdOf(session.NextSong()), "a2");
    EXPECT_TRUE(log.Has("\"A copied row\" has another song's id, a1"));
}

TEST_F(SongLists, LogSongsThatAreApartFromTheirWeek) {
    AddThreeWeeks();
    Start();
    EXPECT_FALSE(log.Has("begins another one"));
    AddSong("a3", "a")->songName = "An appended row";
    Start();
    EXPECT_TRUE(log.Has("\"An appended row\" isn't next to the other songs of its week, a"));
}

TEST_F(SongLists, RecommendsTheWeekThenNewAndHotSongsThenAny) {
    AddThreeWeeks();
    catalogue->listNewSongsID = {"c1", "a1", "a2"};
    catalogue->listHotSongsID = {"c1"};
    LevelController& session = Start();
    const auto songs = session.GetListSongRecommend(session.GetSong("a1"));
    ASSERT_EQ(songs.size(), 5);
    EXPECT_EQ(Ids({songs[0], songs[1]}), "a2 c1");
    EXPECT_EQ(std::set(songs.begin(), songs.end()).size(), 5) << "no song twice while others are left";
}

TEST_F(SongLists, PreferADownloadedCatalogueAndTakeOverTheEventsOfALaterScene) {
    AddSong("old", "w");
    files.Write("catalogue", R"({"listSong": [{"id": "new", "weekId": "w", "unlockType": "BY_COIN"}, null]})");
    const Archive::Entry entry{"SongData.asset.json", files.Folder() / "catalogue"};
    std::filesystem::create_directories(files.Find(SongData::CACHED_SONG_DATA)->parent_path());
    Archive::Write(*files.Find(SongData::CACHED_SONG_DATA), {&entry, 1});
    LevelController& session = Start();
    EXPECT_EQ(Ids(session.listSong), "new");

    Object* later = session.object->game->root.AddNew("later");
    later->SetActive(false);
    later->Add<LevelController>()->eventSongData = std::make_shared<SongData>();
    later->SetActive(true);
    EXPECT_NE(session.eventSongData, nullptr);
    EXPECT_TRUE(later->IsGone());
    EXPECT_EQ(LevelController::ins, &session);

    session.ClearAllCachedSongAssets();
    EXPECT_EQ(Ids(Start().listSong), "old");

    files.Write(SongData::CACHED_SONG_DATA, "no archive");
    EXPECT_EQ(Ids(Start().listSong), "old") << "a broken download is ignored";
    EXPECT_FALSE(files.Has(SongData::CACHED_SONG_DATA)) << "it is deleted, so that it isn't taken for a good one later";
}

TEST_F(SongLists, FollowRemoteConfiguration) {
    AddThreeWeeks();
    LevelController& session = Start();
    files.Write("values.json", R"({"LMODIS": "c", "DGDMODE": 2})");
    analytics.LoadValues(folder / "values.json");
    session.object->game->Frame(0.1);
    EXPECT_EQ(Ids(session.listSong), "c1 c2 a1 a2 b1 b2");
    EXPECT_EQ(session.gameDifficultMode, DifficultMode::hard);
    session.gameDifficultMode = DifficultMode::easy;
    session.OnRemoteConfigLoaded();
    EXPECT_EQ(session.gameDifficultMode, DifficultMode::easy) << "what the player has chosen stays";
}

}
