#include "engine/base/json_tree.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/session.h"
#include "game/core/storage_registry.h"
#include "game/services/backup/backup_client.h"
#include "game/services/cloud/application_client.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

using Store = PlayerDataStore;

class Backups : public testing::Test, public Session {
protected:
    Backups() { GameConfig::Reset(); }

    std::string EventId() const override { return ""; }
    std::vector<SongEntry> SongEntries() const override { return {{"of the story", "first week"}}; }

    static IBackupClient& Client() { return ApplicationClient::Get<IBackupClient>(); }
    std::string Outcome(std::function<void(Callback<>, Callback<>)> call) {
        std::string outcome;
        call({ForEver(), [&] { outcome = "done"; }}, {ForEver(), [&] { outcome = "failed"; }});
        EXPECT_EQ(outcome, "") << "no callback may run before the call returns";
        EXPECT_TRUE(stage.RunUntil([&] { return !outcome.empty(); }));
        return outcome;
    }
    std::string Move() {
        return Outcome([&](Callback<> done, Callback<> failed) {
            Client().Backup(id, {ForEver(), [done](const GeneralResponse&) { done(); }}, failed);
        });
    }
    std::string BringBack(const std::string& from) {
        return Outcome([&](Callback<> done, Callback<> failed) { Client().Restore(from, done, failed); });
    }
    // `path` is relative to the backup service's address.
    void Answer(const std::string& path, WebServer::Reply reply) { server.web.Serve("/clientData" + path, reply); }

    TemporaryFolder folder;
    HomeServer server{folder / "home.db"};
    Stage stage{"", {.data = (server.ConfigurePlayer(folder), folder)}};
    Provide<Session> provided{*this};
    Settings& settings = stage.app.settings;
    const std::string id = StorageRegistry::Instance().GetPlayerStorage().GetBackupDataId();
};

std::string Shown(const Settings& settings) {
    std::string all;
    for (const std::string& key : settings.Keys())
        all += Format("{}={}{}{}\n", key, settings.GetInt(key), settings.GetFloat(key), settings.GetText(key));
    return all;
}

}

TEST_F(Backups, MoveAllThatThePlayerHasWonAndBringItBack) {
    settings.SetInt("favorite_song_FreePlay_x", 1);
    const std::string staying = Shown(settings);
    Store::SetCoins(40);
    Store::SetSongUnlocked(GameMode::FreePlay, "bought in free play", 1);
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "week-2", 900);
    settings.SetInt("unlock_song_boughtlongago", 1); // by an older version of the game
    settings.SetInt("high_score_sunglongago", 800);
    Store::SetWeekUnlocked(GameMode::StoryMode, "first week", 1);
    Store::SetResourceUnlocked("GF-", "somebody", 1);
    Store::SetNoteColor("skin_2", {0.1f, 0.5f, 1, 1});
    PlayerStorage& player = StorageRegistry::Instance().GetPlayerStorage();
    player.SetPlayerName("Mai");
    player.InUse.Set("GF-", "somebody");
    player.GetBoardPlayerId();
    const std::string before = Shown(settings);

    EXPECT_EQ(Move(), "done");
    PlayerStorage::MovedAway.Delete(); // as on another device
    EXPECT_EQ(Shown(settings), staying);
    EXPECT_EQ(BringBack("  " + ToUpper(id) + "\n"), "done");
    EXPECT_EQ(Shown(settings), before);
    EXPECT_EQ(BringBack(id), "done") << "it can be restored again";
    EXPECT_EQ(Shown(settings), before);
}

TEST_F(Backups, ContainWhatAnEarlierBackupMoved) {
    Store::SetCoins(500);
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "a", 600);
    const std::string boardId = StorageRegistry::Instance().GetPlayerStorage().GetBoardPlayerId();
    EXPECT_EQ(Move(), "done");
    EXPECT_EQ(Store::GetCoins(), 100);

    Store::AddCoins(15);
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "a", 300);
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "b", 700);
    EXPECT_NE(StorageRegistry::Instance().GetPlayerStorage().GetBoardPlayerId(), boardId);
    EXPECT_EQ(Move(), "done");
    EXPECT_EQ(Store::GetHighScore(GameMode::FreePlay, "a"), 0);

    EXPECT_EQ(BringBack(id), "done");
    EXPECT_EQ(Store::GetCoins(), 500);
    EXPECT_EQ(Store::GetHighScore(GameMode::FreePlay, "a"), 600);
    EXPECT_EQ(Store::GetHighScore(GameMode::FreePlay, "b"), 700);
    EXPECT_EQ(StorageRegistry::Instance().GetPlayerStorage().GetBoardPlayerId(), boardId);
    EXPECT_FALSE(PlayerStorage::MovedAway.Has());
}

TEST_F(Backups, ContainTheBestPointsOfEachSong) {
    Store::SetCachedPlayerPPList(R"({"listPlayerPP": [{"songId": "a", "pp": 90}, {"songId": "b", "pp": 60}]})");
    EXPECT_EQ(Move(), "done");
    Store::SetCachedPlayerPPList(R"({"listPlayerPP": [{"songId": "c", "pp": 80}, {"songId": "b", "pp": 70}]})");
    EXPECT_EQ(Move(), "done");
    Store::SetCachedPlayerPPList(R"({"listPlayerPP": [{"songId": "a", "pp": 95}]})");
    EXPECT_EQ(BringBack(id), "done");
    const Json points = Json::parse(Store::GetCachedPlayerPPList())["listPlayerPP"];
    EXPECT_EQ(points, Json::parse(R"([{"songId":"a","pp":95}, {"songId":"c","pp":80}, {"songId":"b","pp":70}])"));
}

TEST_F(Backups, OnlyCopyIfTheyAreMadeWithoutACallback) {
    Store::SetCoins(7);
    const std::string before = Shown(settings);
    Client().Backup(id);
    EXPECT_TRUE(stage.RunUntil([&] { return !server.database.Run("SELECT * FROM backups").empty(); }));
    stage.Run(0.5);
    EXPECT_EQ(Shown(settings), before);
}

TEST_F(Backups, RemoveOnlyWhatTheServiceHasStored) {
    Store::SetCoins(7);
    const std::string before = Shown(settings);
    for (const WebServer::Reply& reply :
         {WebServer::Reply{.body = R"({"success": false})"}, {.body = "{}"}, {.status = 500, .body = "no"}}) {
        Answer("/backup", reply);
        EXPECT_EQ(Move(), "failed") << reply.body;
        EXPECT_EQ(Shown(settings), before);
    }
    Answer("/backup", {.body = R"({"success": true})", .delay = 0.3f});
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "a", 1);
    stage.At(0, [] { Store::AddCoins(1); }); // while the backup is being sent
    EXPECT_EQ(Move(), "done");
    EXPECT_EQ(Store::GetCoins(), 8);
    EXPECT_EQ(Store::GetHighScore(GameMode::FreePlay, "a"), 0);
}

TEST_F(Backups, NeverLowerAValueWhenTheyAreRestored) {
    const struct {
        const char *values, *outcome;
        int coins;
    } cases[] = {
        {R"({"data": "1", "key": "remove_ads", "typeCode": 9})", "failed", 50},
        {R"({"data": "many", "key": "PlayerCoin", "typeCode": 9})", "failed", 50},
        {"", "failed", 50},
        {R"({"data": "40", "key": "PlayerCoin", "typeCode": 9})", "done", 50},
        {R"({"data": "", "key": "PlayerNameKey", "typeCode": 18})", "done", 50},
        {R"({"data": "1", "key": "remove_ads", "typeCode": 9}, {"data": "70", "key": "PlayerCoin", "typeCode": 9})",
         "done", 70}};
    Store::SetCoins(50);
    const auto keys = settings.Keys();
    for (const auto& c : cases) {
        Answer("/restore", {.body = Format(R"({{"backupDatas": [{}]}})", c.values)});
        EXPECT_EQ(BringBack("another one's"), c.outcome) << c.values;
        EXPECT_EQ(Store::GetCoins(), c.coins) << c.values;
        EXPECT_EQ(settings.Keys(), keys) << c.values;
    }
    settings.Delete("PlayerCoin");
    Answer("/restore", {.body = R"({"backupDatas": [{"data": "40", "key": "PlayerCoin", "typeCode": 9}]})"});
    EXPECT_EQ(BringBack("another one's"), "done");
    EXPECT_EQ(Store::GetCoins(), 40) << "the 100 coins that every player starts with don't count as won";
}

TEST_F(Backups, AreRestoredOnTheirOwnDeviceEvenIfTheServiceHasLostThem) {
    const WebServer::Reply replies[] = {
        {.status = 503},
        {.body = "<html>"},
        {.body = R"({"backupDatas": []})"},
        {.body = R"({"backupDatas": [{"data": "", "key": "PlayerNameKey", "typeCode": 18}]})"},
        {.body = R"({"backupDatas": [{"data": "40", "key": "PlayerCoin", "typeCode": 9},
                                     {"data": "Old", "key": "PlayerNameKey", "typeCode": 18}]})"}};
    Store::SetCoins(500);
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "a", 600);
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Mai");
    const std::string before = Shown(settings);
    for (const WebServer::Reply& reply : replies) {
        EXPECT_EQ(Move(), "done");
        EXPECT_EQ(Store::GetCoins(), 100);
        Answer("/restore", reply);
        EXPECT_EQ(BringBack(ToUpper(id)), "done") << reply.body;
        EXPECT_EQ(Shown(settings), before) << reply.body;
    }
    EXPECT_EQ(Move(), "done");
    Answer("/restore", {.status = 503});
    EXPECT_EQ(BringBack("another one's"), "failed");
    EXPECT_EQ(Store::GetCoins(), 100);
    EXPECT_EQ(BringBack(id), "done");
    EXPECT_EQ(Store::GetCoins(), 500);
}

}
