#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/http.h"
#include "engine/store/files.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>

namespace turnsong {

namespace {

class HomeServerTest : public testing::Test {
protected:
    HttpAnswer Send(HttpRequest request) {
        const auto answer = http.Send(std::move(request));
        for (int i = 0; i < 2000 && !answer->IsDone(); ++i) http.Step(5);
        return *answer;
    }

    HttpRequest To(const std::string& service, const std::string& path, const std::string& body = "") const {
        const Json& known = server.services.at(service);
        return {.method = body.empty() ? "GET" : "POST",
                .address = known.at("address").get<std::string>() + path,
                .headers = {{"cloudToken", known.at("cloudToken")}},
                .body = body};
    }

    Json Ask(const std::string& service, const std::string& path, const Json& post = nullptr) {
        const HttpAnswer answer = Send(To(service, path, post.is_null() ? "" : post.dump()));
        EXPECT_EQ(answer.status, 200) << answer.body;
        return answer.status == 200 ? Json::parse(answer.body) : Json();
    }

    Json Post(const std::string& player, const std::string& name, int value, int maxRank = 0) {
        return Ask("songLeaderboard", "/leaderboard",
                   {{"deviceId", player},
                    {"userKey", player + "_" + name + "_huff"},
                    {"leaderboardKey", "board"},
                    {"value", value},
                    {"maxRank", maxRank}});
    }

    // Writes each row as "player_name_picture score".
    static std::string Rows(const Json& rows) {
        std::string told;
        for (const Json& row : rows) told += row["playerId"].get<std::string>() + " " + row["score"].dump() + "\n";
        return told;
    }

    TemporaryFolder folder;
    Log log;
    Provide<Log> providedLog{log};
    HomeServer server{folder / "home.db"};
    Http http;
};

}

TEST_F(HomeServerTest, ABoardHasOneRowPerPlayerWithTheBestValue) {
    Post("a", "Ann", 900);
    Post("a", "Bob", 950);
    Post("b", "Eve", 950);
    EXPECT_EQ(Rows(Post("a", "Ann", 940)["board"]), "a_Bob_huff 950.0\nb_Eve_huff 950.0\n");
    EXPECT_EQ(Rows(Ask("songLeaderboard", "/leaderboard?leaderboardKey=other")["board"]), "");
    EXPECT_EQ(Rows(Post("c", "Zoe", 990, 2)["board"]), "c_Zoe_huff 990.0\na_Bob_huff 950.0\n") << "it has two ranks";
}

// The game posts a best value again when the player reaches it again.
TEST_F(HomeServerTest, ANewNameAppearsOnceTheBestValueIsPostedAgain) {
    Post("a", "Ann", 950);
    Post("b", "Eve", 950);
    EXPECT_EQ(Rows(Post("a", "Anna", 950)["board"]), "a_Anna_huff 950.0\nb_Eve_huff 950.0\n") << "she keeps her rank";
}

TEST_F(HomeServerTest, APlayerBelowTheBoardSeesTheirRankAndTheOnesAbove) {
    for (int i = 1; i <= 15; ++i) Post("p" + std::to_string(i), "x", 100 - i);
    const Json found = Ask("songLeaderboard", "/leaderboard?leaderboardKey=board&deviceId=p13&top=10&before=2");
    EXPECT_EQ(found["board"].size(), 10u);
    EXPECT_EQ(Rows(found["playerPosition"]), "p11_x_huff 89.0\np12_x_huff 88.0\np13_x_huff 87.0\n");
    EXPECT_EQ(found["playerPosition"][2]["index"], 13);
}

TEST_F(HomeServerTest, TheBoardOfAModeShowsPicturesFromOtherBoards) {
    Post("a", "Ann", 1);
    const Json post{{"gameModeName", "StoryMode"},
                    {"gameMode", 1},
                    {"score", 70},
                    {"player", {{"name", "<b>_"}, {"playerId", "a"}, {"gamePackageId", "game"}, {"avatarId", ""}}}};
    const Json posted = Ask("leaderboard", "/player", post);
    const Json read = Ask("leaderboard", "/?os=android&deviceId=a&gamePackageId=game&gameModeName=StoryMode");
    for (const Json& answer : {posted, read}) {
        ASSERT_EQ(answer["topPlayers"].size(), 1u);
        const Json& row = answer["topPlayers"][0];
        EXPECT_EQ(row["name"], "<b>_");
        EXPECT_EQ(row["avatarId"], "huff");
        EXPECT_EQ(row["score"], 70);
    }
}

TEST_F(HomeServerTest, OnlyTheDeviceThatMadeABackupCanReplaceIt) {
    const auto post = [&](const char* device, const char* value) {
        return Ask("clientData", "/backup",
                   {{"deviceId", device}, {"backupDataId", "ab-1"}, {"backupDatas", {{{"data", value}}}}})["success"];
    };
    const auto kept = [&](const char* id) {
        return Ask("clientData", Format("/restore?backupDataId={}&deviceId=x", id))["backupDatas"].dump();
    };
    EXPECT_EQ(post("a", "1"), true);
    EXPECT_EQ(post("b", "2"), false);
    EXPECT_EQ(kept("%20AB-1%0A"), R"([{"data":"1"}])");
    EXPECT_EQ(post("a", "3"), true);
    EXPECT_EQ(kept("ab-1"), R"([{"data":"3"}])");
    EXPECT_EQ(kept("ab"), "[]");
    const std::string empty = R"({"deviceId": "a", "backupDataId": "ab-1", "backupDatas": []})";
    EXPECT_EQ(Send(To("clientData", "/backup", empty)).status, 400) << "it would replace all data of the player";
}

TEST_F(HomeServerTest, ShowsMessagesWithoutControlCharacters) {
    testing::internal::CaptureStdout();
    Ask("supporter", "/feedback",
        {{"feedback",
          {{"userId", "a"}, {"type", 2}, {"gamePackageId", "g"}, {"email", "a@b.c"}, {"content", "\x1B[2JHi\r\n\u009Bô"}}}});
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "  An idea from a@b.c:\n      [2JHi\n      ô\n");
}

TEST_F(HomeServerTest, PrintsNoUnknownHttpMethod) {
    HttpRequest odd = To("clientData", "/backup");
    odd.method = "PUT"; // printed as "?", because an unknown method could contain control characters
    testing::internal::CaptureStdout();
    const int status = Send(odd).status;
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "  ? /clientData/backup: 405 nobody answers this method\n");
    EXPECT_EQ(status, 405);
}

TEST_F(HomeServerTest, ReportsATappedBannerWhateverItsAddress) {
    const std::string address = server.services["hits"]["address"];
    testing::internal::CaptureStdout();
    const int status = Send({.address = address + "\x9B[2J"}).status;
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "  banner \"\\ufffd[2J\": tapped\n");
    EXPECT_EQ(status, 200);
}

// Earlier versions stored values without checking them.
TEST(HomeServer, SurvivesInvalidDataFromEarlierVersions) {
    const TemporaryFolder folder;
    {
        HomeServer earlier(folder / "home.db");
        earlier.database.Run("INSERT INTO places (board, holder, userKey, value) VALUES ('b', 'x', 'x_X_', 1e300), "
                             "('b', 'a', 'a_Ann_', 7)");
        earlier.database.Run("INSERT INTO backups VALUES ('deep', 'x', ?)", {std::string(2'000'000, '[')});
    }
    HomeServer server(folder / "home.db");
    EXPECT_EQ(server.database.Run("SELECT holder FROM places").dump(), R"([{"holder":"a"}])");
    Http http;
    const auto answer = http.Send({.address = server.web.Address("/clientData/restore?backupDataId=deep"),
                                   .headers = {{"cloudToken", server.services["clientData"]["cloudToken"]}}});
    for (int i = 0; i < 2000 && !answer->IsDone(); ++i) http.Step(5);
    EXPECT_EQ(answer->status, 500);
}

TEST(HomeServer, NamesItsFileWhenThatIsDamaged) {
    const TemporaryFolder folder;
    const auto file = folder / "home.db";
    HomeServer{file};
    const std::string sound = ReadFile(file);
    for (const std::size_t from : {0, 4096}) { // damages the whole file, or all but its first page
        const std::string damaged = sound.substr(0, from) + std::string(sound.size() - from, 'x');
        Files(folder).Write("home.db", damaged);
        try {
            HomeServer{file};
            ADD_FAILURE() << from;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(file.string()), std::string::npos) << error.what();
        }
        EXPECT_EQ(ReadFile(file), damaged);
    }
}

TEST_F(HomeServerTest, RefusesInvalidRequests) {
    HttpRequest wrong = To("songLeaderboard", "/leaderboard?leaderboardKey=board");
    wrong.headers = {{"cloudToken", server.services["leaderboard"]["cloudToken"]}};
    EXPECT_EQ(Send(wrong).status, 403);
    const std::string good = R"("leaderboardKey": "board", "value": 1, "deviceId": "a")";
    const struct {
        std::string body;
        int status;
    } cases[] = {{"{" + good + R"(, "userKey": "a_Ann_"})", 200},
                 {"{" + good + R"(, "userKey": "b_Ann_"})", 400},
                 {"{" + good + "}", 400},
                 {"{" + good, 400},
                 {"[]", 400},
                 {Format(R"({{{}, "userKey": "a_Ann_", "more": {}}})", good, std::string(100'000, '[')), 400},
                 {"{" + Replace(good, "1", "1e300") + R"(, "userKey": "a_Ann_"})", 400},
                 {"{" + Replace(good, "1", "-1") + R"(, "userKey": "a_Ann_"})", 400},
                 {"{" + good + R"(, "userKey": "a_)" + std::string(4 << 20, 'x') + R"("})", 413}};
    for (const auto& c : cases)
        EXPECT_EQ(Send(To("songLeaderboard", "/leaderboard", c.body)).status, c.status) << c.body.substr(0, 100);
    EXPECT_EQ(Ask("songLeaderboard", "/leaderboard?leaderboardKey=board")["board"].size(), 1u);
}

TEST_F(HomeServerTest, WritesItsAddressesIntoTheDataFolderReadableOnlyByItsOwner) {
    Files(folder).Write("player/remote_values.json", R"({"COUNTDOWN": 1, "ISCLLAPI": 0})");
    server.ConfigurePlayer(folder / "player");
    const Json values = Json::parse(ReadFile(folder / "player/remote_values.json"));
    EXPECT_EQ(values["COUNTDOWN"], 1) << "other values of the file are kept";
    EXPECT_EQ(values["ISCLLAPI"], 1);
    EXPECT_EQ(Json::parse(ReadFile(folder / "player/services.json")), server.services);
    for (const char* file : {"player/services.json", "home.db"}) {
        struct stat told{};
        stat((folder / file).c_str(), &told);
        EXPECT_EQ(told.st_mode & 077, 0u) << file;
    }
}

TEST_F(HomeServerTest, NamesAFileThatItCantRead) {
    for (const char* text : {"{", "[]", ""}) {
        Files(folder).Write("player/remote_values.json", text);
        try {
            server.ConfigurePlayer(folder / "player");
            ADD_FAILURE() << text;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find("player/remote_values.json"), std::string::npos) << error.what();
        }
        EXPECT_EQ(ReadFile(folder / "player/remote_values.json"), text);
    }
}

TEST_F(HomeServerTest, ShowsPagesInThePlayersLanguage) {
    const std::tuple<const char*, const char*, const char*> cases[] = {{"PPRANKINGHU", "de", "Was sind PP?"},
                                                                       {"PPRANKINGHU", "ja", "PPとは？"},
                                                                       {"PPRANKINGHU", "<b>", "What are PP?"},
                                                                       {"POLICYURL", "ja", "あなたのデータについて"}};
    for (const auto& [value, language, title] : cases) {
        const std::string address = server.remoteValues[value];
        const HttpAnswer page = Send({.address = Format(address, UrlEncode(language))});
        EXPECT_NE(page.body.find(Format("<h1>{}</h1>", title)), page.body.npos) << page.body;
    }
}

// After a crash, the server still has all data that it has confirmed, and the tokens that players' games use.
TEST(HomeServer, KeepsStoredDataAndTokensAfterACrash) {
    const TemporaryFolder folder;
    const pid_t child = fork();
    if (child == 0) {
        Database database(folder / "home.db");
        database.Run("CREATE TABLE kept (value TEXT)");
        database.Run("INSERT INTO kept VALUES (?)", {"it's here"});
        raise(SIGKILL);
    }
    waitpid(child, nullptr, 0);
    EXPECT_EQ(Database(folder / "home.db").Run("SELECT * FROM kept")[0]["value"], "it's here");
    const Json before = HomeServer(folder / "home.db").services, after = HomeServer(folder / "home.db").services;
    EXPECT_EQ(before["leaderboard"]["cloudToken"], after["leaderboard"]["cloudToken"]);
    EXPECT_NE(before["leaderboard"]["cloudToken"], before["songLeaderboard"]["cloudToken"]);
}

}
