#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/screens/player_pp_ranking_controller.h"
#include "game/flow/boards/screens/score_board.h"
#include "game/flow/boards/screens/song_pp_ranking_controller.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/loading/small_loading_ui.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

constexpr const char* BOARDS = "/songLeaderboard/leaderboard";

// A scene with the songs "a" and "b", in which leaderboards are opened.
class BoardScreens : public testing::Test {
protected:
    BoardScreens() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        auto catalogue = std::make_shared<SongData>();
        for (const char* id : {"a", "b"})
            catalogue->listSong.push_back(
                std::make_shared<Song>(id, "", std::string("Song ") + id, "Mo", false, false, true, false));
        stage.app.resources.Add("SongData", catalogue);
        stage.game.root.AddNew("session")->Add<LevelController>();
        stage.game.root.AddNew("scene")->Add<SceneController>();
        own.SetPlayerName("Ann");
    }

    static SongLeaderboardController& SongBoard() { return SongLeaderboardController::OfScene(); }
    static SongPtr SongAt(int index) { return LevelController::ins->listAllSongs[std::size_t(index)]; }
    void Enter(const std::string& board, const std::string& player, const std::string& rest, double value) {
        server.database.Run("INSERT INTO places (board, holder, userKey, value) VALUES (?, ?, ?, ?)",
                            {board, player, player + "_" + rest, value});
    }
    void Wait() {
        stage.Run(1);
        EXPECT_TRUE(stage.RunUntil([&] { return !IsLoading(); }, 600));
        stage.Run(0.2);
    }
    bool IsLoading() { return LoadingScreen::IsShown() || stage.Has<SmallLoadingUI>(); }
    // The rows on the screen from top to bottom, as "1 Ann, 2 Bob".
    std::string Rows() {
        std::string rows;
        auto all = stage.game.FindAll<LeaderboardItemController>();
        std::ranges::sort(all, std::greater(), [](auto* row) { return row->object->WorldPosition().y; });
        for (auto* row : all)
            if (row->object->Get<ListCell>())
                rows += (rows.empty() ? "" : ", ") + row->txtOrder->text + " " + row->txtPlayerName->text;
        return rows;
    }
    std::string Text(const char* label) { return stage.Find<Label>(label)->text; }

    TemporaryFolder folder;
    HomeServer server{folder / "home.db"};
    Stage stage{"", {.data = (server.ConfigurePlayer(folder), folder)}};
    PlayerStorage& own = StorageRegistry::Instance().GetPlayerStorage();
};

}

TEST_F(BoardScreens, ABoardShowsOnlyTheSongThatItIsOpenFor) {
    Enter("turnsong_FreePlay_b", "x", "Bob_", 5);
    server.web.Serve(BOARDS, {.body = R"({"board": [{"playerId": "y_Late_", "score": 9}]})", .delay = 0.5f});
    SongBoard().Show(SongAt(0));
    stage.Run(1); // sends the request
    SongBoard().object->SetActive(false);
    EXPECT_TRUE(stage.RunUntil([&] { return !IsLoading(); })) << "closing the board must also end the loading sign";

    server.web.Serve(BOARDS, {.body = R"({"board": [{"playerId": "x_Bob_", "score": 5}]})", .delay = 1});
    SongBoard().Show(SongAt(1));
    EXPECT_EQ(Rows(), "");
    Wait();
    EXPECT_EQ(Text("of what"), "Song b");
    EXPECT_EQ(Rows(), "1 Bob");
}

TEST_F(BoardScreens, LoadingCanBeCancelledIfTheServerIsSlow) {
    server.web.Serve(BOARDS, {.body = R"({"board": []})", .delay = 5});
    stage.Run(1); // the scene has begun
    SongBoard().Show(SongAt(0));
    stage.Run(1);
    stage.Tap("leave");
    EXPECT_TRUE(stage.RunUntil([&] { return !IsLoading(); }, 1));
    EXPECT_FALSE(SongBoard().object->IsActive());
}

TEST_F(BoardScreens, APlayerWithoutANameIsAskedForOneOnce) {
    own.SetPlayerName(PlayerStorage::NoName);
    SongBoard().Show(SongAt(0));
    stage.Run(0.5);
    EXPECT_TRUE(server.web.Requests().empty());
    stage.Tap("dialog/back");
    Wait();
    EXPECT_EQ(server.web.Requests().size(), 1u) << "the board opens without a name, too";
    EXPECT_TRUE(stage.Has<Label>("nothing"));

    SongBoard().object->SetActive(false);
    SongBoard().Show(SongAt(0));
    SongBoard().object->SetActive(false); // closed while the player is asked for their name
    stage.Run(1);
    EXPECT_EQ(server.web.Requests().size(), 1u);
    EXPECT_FALSE(IsLoading());
}

TEST_F(BoardScreens, ATapOnTheCopyOfThePlayersRowScrollsToTheRow) {
    for (int i = 0; i < 40; ++i)
        Enter("turnsong_FreePlay_a", i == 39 ? own.GetBoardPlayerId() : "p" + std::to_string(i), "Name_", 100 - i);
    SongBoard().Show(SongAt(0));
    Wait();
    ASSERT_TRUE(stage.Has<LeaderboardItemController>("column/own"));
    stage.Tap("column/own");
    stage.Run(1);
    EXPECT_FALSE(stage.Has<LeaderboardItemController>("column/own"));
    EXPECT_TRUE(Rows().find("40 Ann") != std::string::npos) << Rows();
}

TEST_F(BoardScreens, TheRankingListsTheBestThePlayerAndThoseJustAbove) {
    for (int i = 1; i <= 150; ++i)
        Enter("turnsong_pp10", i == 130 ? own.GetBoardPlayerId() : "p" + std::to_string(i),
              "N" + std::to_string(i) + "_", 1000 - i);
    auto& ranking = PlayerPPRankingController::OfScene();
    Wait();
    EXPECT_EQ(Text("podium/first/taken/name"), "N1");
    EXPECT_EQ(Text("podium/third/taken/name"), "N3");
    ranking.ownRow->OnScrollToMyPlayerIndex();
    stage.Run(1);
    EXPECT_TRUE(Rows().find("100 N100, 128 N128, 129 N129, 130 Ann") != std::string::npos) << Rows();

    ranking.object->SetActive(false);
    server.web.Serve(BOARDS, {.status = 500});
    ranking.object->SetActive(true);
    Wait();
    EXPECT_EQ(Text("podium/first/taken/name"), "N1") << "the last ranking that was loaded";

    server.web.Serve(BOARDS, {.body = R"({"board": [{"playerId": "x_Bob_", "score": 5, "index": 1}],
                                          "playerPosition": [{"playerId": "y_Far_", "score": 1, "index": 9}]})"});
    ranking.object->SetActive(false);
    ranking.object->SetActive(true);
    Wait();
    EXPECT_EQ(Text("podium/first/taken/name"), "Bob");
    EXPECT_TRUE(stage.Has<Label>("podium/second/free"));
    EXPECT_EQ(Rows(), "");
}

TEST_F(BoardScreens, TheLoadingSignOfTheRankingDoesNotCoverTheNamePopup) {
    server.web.Serve(BOARDS, {.body = R"({"board": []})", .delay = 5});
    own.SetPlayerName(PlayerStorage::NoName);
    PlayerPPRankingController::OfScene();
    stage.Run(0.5);
    for (const char* way : {"when the ranking opens", "after touching the pen"}) {
        EXPECT_FALSE(stage.Has<SmallLoadingUI>()) << way;
        stage.Tap("dialog/back");
        stage.Run(0.5);
        EXPECT_TRUE(stage.Has<SmallLoadingUI>()) << way;
        stage.Tap("set name");
        stage.Run(0.5);
    }
}

// If the ranking can't be loaded, there may still be players in it.
TEST_F(BoardScreens, ARankingThatCannotBeLoadedDoesNotClaimToBeEmpty) {
    const auto told = [this] { return std::pair(stage.Has<Label>("column/nothing"), stage.Has<Label>("column/away")); };
    server.web.Serve(BOARDS, {.status = 500});
    auto& ranking = PlayerPPRankingController::OfScene();
    EXPECT_EQ(told(), std::pair(false, false)) << "it is still loading";
    Wait();
    EXPECT_EQ(told(), std::pair(false, true));
    EXPECT_FALSE(stage.Has<Label>("podium/first/free"));

    server.web.Serve(BOARDS, {.body = R"({"board": []})"});
    ranking.object->SetActive(false);
    ranking.object->SetActive(true);
    Wait();
    EXPECT_EQ(told(), std::pair(true, false));
    EXPECT_TRUE(stage.Has<Label>("podium/first/free"));

    server.web.Serve(BOARDS, {.status = 500});
    ranking.object->SetActive(false);
    ranking.object->SetActive(true);
    Wait();
    EXPECT_EQ(told(), std::pair(false, true)) << "that it was empty before means nothing now";
}

TEST_F(BoardScreens, APlayersBestSongsShowTheirWeight) {
    Enter("turnsong_pp10_x", "b", "3_600_1", 600);
    Enter("turnsong_pp10_x", "a", "2_500_1.5", 412);
    auto& songs = *PlayerPPRankingController::OfScene().songPPRankingController;
    songs.Open("x", "Bob");
    Wait();
    const auto rows = stage.game.FindAll<SongPPRankingItemUI>();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[1]->songNameTxt->text, "Song a");
    EXPECT_EQ(rows[1]->songInfoTxt->text, "<color=#FF0000>HARD</color> - Speed:x1.5");
    EXPECT_EQ(rows[1]->ppTxt->text, "392pp/412pp");
    EXPECT_EQ(rows[1]->completedTxt->text, "COMPLETE: 82.40% PP MAX");
    EXPECT_EQ(rows[1]->weightTxt->text, "WEIGHT: 95%");

    const auto open = [&](const char* player) {
        const std::size_t before = server.web.Requests().size();
        songs.object->SetActive(false);
        songs.Open(player, "");
        Wait();
        return server.web.Requests().size() - before;
    };
    EXPECT_EQ(open("x"), 0u) << "the songs are still loaded";
    Language::SetCurrent(int(std::ranges::find(GameConfig::LANGUAGES_CODE, "de") - GameConfig::LANGUAGES_CODE.begin()));
    songs.Open("x", "Bobby");
    EXPECT_EQ(songs.playerNameTxt->text, "Bobby") << "the player has another name now";
    EXPECT_EQ(stage.game.FindAll<SongPPRankingItemUI>()[1]->weightTxt->text, "ZÄHLT: 95%");
    server.web.Serve(BOARDS, {.status = 500});
    EXPECT_EQ(open("y"), 1u);
    EXPECT_EQ(stage.game.FindAll<SongPPRankingItemUI>().size(), 0u) << "the songs of another player don't stay";
    EXPECT_TRUE(stage.Has<SomethingWentWrong>()) << "it says why there are no songs";
    EXPECT_EQ(open("y"), 1u) << "after a failure it asks again";
}

}
