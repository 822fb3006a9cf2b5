#include "engine/base/json_tree.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/game_mode_leaderboards.h"
#include "game/services/cloud/application_client.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Boards : public testing::Test {
protected:
    Boards() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        own.SetPlayerName("Ann");
        own.SetPlayerAvatarId("art/huff_1");
    }

    static LeaderboardClient& Client() { return ApplicationClient::Get<LeaderboardClient>(); }
    // Waits for the end of a call and returns how it ended: "answered" or "failed".
    template<class T> std::string Outcome(std::function<void(Callback<const T&>, Callback<>)> call) {
        std::string outcome;
        call({ForEver(), [&](const T&) { outcome = "answered"; }}, {ForEver(), [&] { outcome = "failed"; }});
        EXPECT_EQ(outcome, "") << "no callback may run before the call returns";
        EXPECT_TRUE(stage.RunUntil([&] { return !outcome.empty(); }));
        return outcome;
    }
    Json Sent() const { return Json::parse(server.web.Requests().back().body); }

    TemporaryFolder folder;
    HomeServer server{folder / "home.db"};
    Stage stage{"", {.data = (server.ConfigurePlayer(folder), folder)}};
    PlayerStorage& own = StorageRegistry::Instance().GetPlayerStorage();
    const std::string id = own.GetBoardPlayerId();
};

template<class Row> Row ReadRow(const std::string& playerId) {
    Row row;
    EXPECT_TRUE(ReadJson(Json{{"playerId", playerId}}.dump(), row).empty());
    return row;
}

}

TEST_F(Boards, ARowsKeyContainsIdNameAndAvatar) {
    const struct {
        std::string key, id, name, picture;
    } players[] = {{"abc_Bob_icon_girl", "abc", "Bob", "icon_girl"},
                   {"abc_ab_c", "abc", "ab", "c"},
                   {"abc__icon", "abc", "", "icon"},
                   {"abc_Bob", "abc", "Bob", ""},
                   {"abc_<b>_", "abc", "<b>", ""},
                   {"abc_B\no\nb_", "abc", "B o b", ""},
                   {"abc", "abc", "", ""},
                   {"", "", "", ""},
                   {id + "_Old_x", id, "Ann", "art/huff_1"}};
    for (const auto& p : players) {
        const auto row = ReadRow<SongLeaderboardPlayer>(p.key);
        EXPECT_EQ(row.PlayerId(), p.id) << p.key;
        EXPECT_EQ(row.Name(), p.name) << p.key;
        EXPECT_EQ(row.AvatarId(), p.picture) << p.key;
        EXPECT_EQ(row.IsMainPlayer(), p.id == id) << p.key;
    }
    const auto song = ReadRow<LeaderboardSongPP>("week+1+song_2_340_1,5"), bare = ReadRow<LeaderboardSongPP>("song"),
               odd = ReadRow<LeaderboardSongPP>("song_2_340_<size=150>7");
    EXPECT_EQ(song.PlayerId(), "week_1_song");
    EXPECT_EQ(Format("{} {} {}", song.GameDifficult(), song.MaxScore(), song.Speed()), "2 340 1.5");
    EXPECT_EQ(odd.Speed(), "1") << "it is shown within rich text, so tags are refused";
    EXPECT_EQ(Format("{} {} {}", bare.GameDifficult(), bare.MaxScore(), bare.Speed()), "0 0 1");
}

TEST_F(Boards, PointsOfASongAreSentUnderItsOwnKey) {
    Client().PostPlayerPP({"a_b", 120, 300, DifficultMode::hard, 1.5f});
    EXPECT_TRUE(stage.RunUntil([&] { return !server.web.Requests().empty(); }));
    const Json sent = Sent();
    EXPECT_EQ(sent["deviceId"], "a+b");
    EXPECT_EQ(sent["userKey"], "a+b_2_300_1.5");
    EXPECT_EQ(sent["maxRank"], 20);
    EXPECT_EQ(sent["value"], 120);
    EXPECT_EQ(sent["leaderboardKey"], "turnsong_pp10_" + id);
}

TEST_F(Boards, NoRequestContainsTheDeviceId) {
    Song song;
    song.id = "slowboat";
    Client().PostSongScore({song, GameMode::FreePlay, 900});
    Client().PostTotalPP(PostTotalPPRequest(5));
    Client().PostPlayerPP({"slowboat", 1, 2, DifficultMode::easy, 1});
    Client().GetTotalPPLeaderboard({}, {}, {});
    GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode).PostScore(70);
    GameModeLeaderboards::GetLeaderboard(GameMode::FreePlay).LoadTopPlayers({}, {});
    EXPECT_TRUE(stage.RunUntil([&] { return server.web.Requests().size() == 6; }));
    for (const auto& request : server.web.Requests())
        EXPECT_EQ((request.query + request.body).find(stage.app.device.id), std::string::npos) << request.path;
}

TEST_F(Boards, EachCallIsAnsweredOrFails) {
    using Answer = GetSongLeaderboardResponse;
    const auto ask = [&] {
        return Outcome<Answer>([](auto onSuccess, auto onFailed) {
            Client().GetSongLeaderboard({"slowboat", GameMode::FreePlay}, onSuccess, onFailed);
        });
    };
    EXPECT_EQ(ask(), "answered");
    server.web.Serve("/songLeaderboard/leaderboard", {.body = "{}"});
    EXPECT_EQ(ask(), "failed") << "an answer without a board";
    GameConfig::IS_ENABLE_SONG_LEADERBOARD = 0;
    EXPECT_EQ(ask(), "failed") << "switched off";
}

TEST_F(Boards, AModePostsOnlyBetterScores) {
    auto& board = GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode);
    const auto post = [&](int score) {
        bool isPosted = false;
        const std::size_t before = server.web.Requests().size();
        board.PostScore(score, {ForEver(), [&](const auto&) { isPosted = true; }});
        stage.RunUntil([&] { return isPosted; }, 0.5);
        EXPECT_EQ(server.web.Requests().size() > before, isPosted);
        return isPosted;
    };
    EXPECT_FALSE(post(0));
    EXPECT_TRUE(post(50));
    EXPECT_FALSE(post(50));
    own.SetPlayerName("Anna");
    EXPECT_TRUE(post(60));
    EXPECT_EQ(Sent()["player"]["name"], "Anna") << "the player's current name";
    EXPECT_EQ(board.TopPlayers()[0].score, 60);
    EXPECT_TRUE(board.TopPlayers()[0].IsMainPlayer());
}

// The best score may have been posted to another service, or the player may have moved to another device since.
TEST_F(Boards, AModePostsAgainIfItsBoardLacksThePlayer) {
    The<Settings>().SetInt("LeaderboardStoryMode", 50);
    auto& board = GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode);
    bool hasCome = false;
    board.LoadTopPlayers({ForEver(), [&](const auto&) { hasCome = true; }}, {});
    EXPECT_TRUE(stage.RunUntil([&] { return hasCome; }));
    board.PostScore(40);
    EXPECT_TRUE(stage.RunUntil([&] { return !board.TopPlayers().empty(); }));
}

// Screens post the player's best score whenever a leaderboard arrives. The answer is another leaderboard, so this must
// not go on forever.
TEST_F(Boards, AModePostsOnceToAServiceThatListsOthersOnly) {
    server.web.Serve("/leaderboard/player", {.body = R"({"topPlayers": [{"playerId": "x", "score": 1}]})"});
    auto& board = GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode);
    int answers = 0;
    std::function<void()> post = [&] {
        board.PostScore(50, {ForEver(), [&](const auto&) {
                                 ++answers;
                                 post();
                             }});
    };
    post();
    stage.Run(3);
    EXPECT_EQ(answers, 1);
}

TEST_F(Boards, ALateAnswerDoesntReplaceTheBoardThatCameWithAPost) {
    const auto boardOf = [](int score) { return Json{{"topPlayers", {{{"playerId", "x"}, {"score", score}}}}}.dump(); };
    server.web.Serve("/leaderboard/", {.body = boardOf(1), .delay = 0.3f});
    server.web.Serve("/leaderboard/player", {.body = boardOf(2)});
    auto& board = GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode);
    float shown = 0;
    board.LoadTopPlayers({ForEver(), [&](const auto& players) { shown = players[0].score; }}, {});
    board.PostScore(2);
    EXPECT_TRUE(stage.RunUntil([&] { return shown > 0; }));
    EXPECT_EQ(shown, 2);
    EXPECT_EQ(board.TopPlayers()[0].score, 2);
}

}
