// Two players share the leaderboards of one local server. With SCREENS=/tmp/screens it saves a screenshot of each step,
// in English or, with SCREENS_LANGUAGE=de, in German.
#include "game/ads/posters/poster_ads.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/screens/player_pp_ranking_controller.h"
#include "game/flow/boards/screens/score_board.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/loading/small_loading_ui.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

// The game with the data folder of one player.
class PlayerSession : public Stage {
public:
    explicit PlayerSession(const std::filesystem::path& folder) : Stage("", {.data = folder}) {
        StartGame(app);
        if (const char* code = std::getenv("SCREENS_LANGUAGE")) {
            const auto& codes = GameConfig::LANGUAGES_CODE;
            Language::SetCurrent(int(std::ranges::find(codes, code) - codes.begin()));
        }
        PlayerDataStore::IsLoginBonusPopupShown = true;
        PlayerDataStore::SetGachaShown("lantern-wheel", 1); // otherwise the wheel opens over the hub at ten tickets
    }

    // Plays a song to its result. `scatter` is the standard deviation of touches, in seconds.
    void Sing(const char* song, DifficultMode difficulty, float scatter) {
        OpenSong(app, song, difficulty);
        Run(0.1); // leaves the result of an earlier song
        SimulatedPlayer player(app.input, scatter);
        const auto isOver = [&] {
            player.Step(1 / 60.0);
            return app.scenes.ActiveName() == "GameResult";
        };
        ASSERT_TRUE(RunUntil(isOver, 300));
        TakeWhatIsWon();
    }
    void TakeWhatIsWon() {
        Run(8);
        // Waits until the cards of achievements no longer cover the leaderboards.
        RunUntil([&] { return !Has<AchievementNotificationItemController>(); }, 20);
        Run(1);
        while (Has<RewardReceivedPopup>()) Find<RewardReceivedPopup>()->Hide(); // rewards of achievements
        Frame();
    }
    void Touch(const char* part) {
        Tap(part);
        Wait();
    }
    void Wait() {
        Run(0.8);
        RunUntil([&] { return !Has<SmallLoadingUI>() && !LoadingScreen::IsShown(); }, 600);
        Run(0.5);
    }
    void Show(const char* step) {
        const char* folder = std::getenv("SCREENS");
        if (!folder) return;
        const char* code = std::getenv("SCREENS_LANGUAGE");
        SavePicture(Format("{}/walk {} {}.png", folder, step, code ? code : "en"));
    }
    // The rows of the open board, "1 Ann" and so on, best first.
    std::string Rows() {
        std::string rows;
        for (auto* row : game.FindAll<LeaderboardItemController>())
            if (row->object->Get<ListCell>()) rows += row->txtOrder->text + " " + row->txtPlayerName->text + "\n";
        return rows;
    }
};

}

TEST(TwoPlayers, SeeEachOtherOnTheBoards) {
    const TemporaryFolder folder;
    const auto first = folder / "first", second = folder / "second";
    auto server = std::make_unique<HomeServer>(folder / "home.db");
    for (const auto& player : {first, second}) server->ConfigurePlayer(player);
    {
        PlayerSession session(first);
        session.Sing("slowboat", DifficultMode::normal, 0); // a perfect play, which can't be improved
        session.Show("1 won");
        session.Touch("best scores");
        session.Show("2 name");
        session.Find<TextField>("name")->Set("Lotte");
        session.Touch("save");
        EXPECT_EQ(session.Rows(), "") << "scores from before the player had a name aren't posted";
        session.Show("3 empty");
        session.Sing("slowboat", DifficultMode::normal, 0);
        session.Touch("best scores");
        EXPECT_EQ(session.Rows(), "1 Lotte\n");
        session.Show("4 first");
    }
    {
        PlayerSession session(second);
        StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Mister Quick");
        StorageRegistry::Instance().GetPlayerStorage().SetPlayerAvatarId("art/singers/marl/icon");
        session.Sing("slowboat", DifficultMode::hard, 0);
        session.Touch("best scores");
        EXPECT_EQ(session.Rows(), "1 Mister Quick\n2 Lotte\n");
        session.Touch("SongBoard/screen/column/back");
        session.Touch("next songs/row/notices/ranking");
        session.Touch("podium/second");
        session.Touch("rows/song(Clone)");
        EXPECT_TRUE(session.RunUntil([&] { return session.app.scenes.ActiveName() == "ModeSelect5"; }));
        session.Run(1);
        EXPECT_EQ(session.Find<TextField>("search")->text, "Slow Boat")
            << "a song of the ranking should be found from a result, too";
    }
    PlayerSession session(first);
    session.Load("scenes/ModeSelect5");
    session.Run(1);
    session.Show("5 hub");
    session.Touch("free play");
    session.Show("6 songs");
    session.Touch("open/board");
    EXPECT_EQ(session.Rows(), "1 Mister Quick\n2 Lotte\n");
    session.Show("7 beaten");
    session.Touch("SongBoard/screen/column/back");
    session.Touch("FreePlay/screen/column/back");

    ASSERT_TRUE(session.Has<Button>("ranking"));
    session.Find<Button>("ranking")->Click();
    session.Wait();
    EXPECT_EQ(session.Find<Label>("podium/first/taken/name")->text, "Mister Quick");
    EXPECT_EQ(session.Find<Label>("podium/second/taken/name")->text, "Lotte");
    session.Show("8 ranking");
    session.Touch("podium/first");
    EXPECT_EQ(session.Find<Label>("song(Clone)/title")->text, "Slow Boat");
    session.Show("9 his songs");
    session.Touch("rows/song(Clone)");
    EXPECT_FALSE(session.Has<PlayerPPRankingController>());
    EXPECT_EQ(session.Find<TextField>("search")->text, "Slow Boat");
    session.Show("10 found");

    server = nullptr;
    session.Touch("open/board");
    session.Show("11 gone");
    EXPECT_TRUE(session.Has<SomethingWentWrong>());
    session.Touch("warning/panel/ok");
    session.Touch("SongBoard/screen/column/back");
    session.Touch("FreePlay/screen/column/back");
    session.Find<Button>("ranking")->Click();
    session.Wait();
    EXPECT_EQ(session.Find<Label>("podium/first/taken/name")->text, "Mister Quick")
        << "without a server the last known ranking should be shown";
    session.Sing("slowboat", DifficultMode::normal, 0);
}

// The results of some modes lead to song lists of their own, but songs of the ranking are always shown in free play.
TEST(TwoPlayers, ASongOfTheRankingIsFoundFromAllResults) {
    const TemporaryFolder folder;
    HomeServer server(folder / "home.db");
    server.ConfigurePlayer(folder);
    PlayerSession session(folder);
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Lotte");
    session.Sing("slowboat", DifficultMode::normal, 0);
    const auto isIn = [&](const char* scene) { return session.app.scenes.ActiveName() == scene; };
    const std::pair<GameMode, const char*> sung[] = {{GameMode::PlinkaroFreePlay, "slowboat"},
                                                     {GameMode::CharacterTestV2, "slowboat"},
                                                     {GameMode::EventMode, "mask-blowitout"}};
    for (const auto& [mode, song] : sung) {
        SCOPED_TRACE(NameOf(mode));
        OpenSong(session.app, song, DifficultMode::normal, mode);
        ASSERT_TRUE(session.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }));
        TheRun().EndSong();
        ASSERT_TRUE(session.RunUntil([&] { return isIn("GameResult"); }));
        session.TakeWhatIsWon();
        for (const char* part : {"notices/ranking", "podium/first", "rows/song(Clone)"}) session.Touch(part);
        EXPECT_TRUE(session.RunUntil([&] { return isIn("ModeSelect5"); }));
        session.Run(1);
        EXPECT_EQ(session.Find<TextField>("search")->text, "Slow Boat");
    }
}

// When the server answers, the result is already open, and the objects of the song are destroyed.
TEST(TwoPlayers, TheTotalIsPostedEvenIfTheServerAnswersLate) {
    const TemporaryFolder folder;
    HomeServer server(folder / "home.db");
    server.ConfigurePlayer(folder);
    server.web.Serve("/songLeaderboard/leaderboard", {.body = "{}", .delay = 2});
    PlayerSession session(folder);
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Lotte");
    session.Sing("slowboat", DifficultMode::normal, 0);
    const auto isTotal = [](const WebServer::Request& request) {
        return request.body.find(R"("leaderboardKey": "turnsong_pp10")") != std::string::npos;
    };
    EXPECT_TRUE(session.RunUntil([&] { return std::ranges::any_of(server.web.Requests(), isTotal); }, 600));
}

// Points are posted again even if they only equal the earlier ones, because a perfect play can't be beaten.
TEST(TwoPlayers, PointsAreSentAgainIfTheRankingWasUnavailable) {
    const TemporaryFolder folder;
    for (const bool isAway : {true, false}) {
        HomeServer server(folder / "home.db");
        server.ConfigurePlayer(folder);
        if (isAway) server.web.Serve("/songLeaderboard/leaderboard", {.status = 503});
        PlayerSession session(folder);
        StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Lotte");
        session.Sing("slowboat", DifficultMode::normal, 0);
        if (isAway) continue;
        session.Touch("notices/ranking");
        EXPECT_EQ(session.Find<Label>("podium/first/taken/name")->text, "Lotte");
    }
}

}
