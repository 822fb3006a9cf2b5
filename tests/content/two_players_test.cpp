// Two players share the leaderboards of one local server. With SCREENS=/tmp/screens it saves a screenshot of each step,
// in English or in the language of WALK ("de").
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
class Evening : public Stage {
public:
    explicit Evening(const std::filesystem::path& folder) : Stage("", {.data = folder}) {
        StartGame(app);
        if (const char* code = std::getenv("WALK")) {
            const auto& codes = GameConfig::LANGUAGES_CODE;
            Language::SetCurrent(int(std::ranges::find(codes, code) - codes.begin()));
        }
        PlayerDataStore::IsLoginBonusPopupShown = true;
        PlayerDataStore::SetGachaShown("lantern-wheel", 1); // otherwise it opens over the hub at ten tickets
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
        RunUntil([&] { return !Has<AchievementNotificationItemController>(); }, 20); // cards cover the boards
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
        const char* code = std::getenv("WALK");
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
    for (const auto& player : {first, second}) server->TellPlayer(player);
    {
        Evening evening(first);
        evening.Sing("slowboat", DifficultMode::normal, 0); // a perfect play, which can't be improved
        evening.Show("1 won");
        evening.Touch("best scores");
        evening.Show("2 name");
        evening.Find<TextField>("name")->Set("Lotte");
        evening.Touch("save");
        EXPECT_EQ(evening.Rows(), "") << "scores from before the player had a name aren't posted";
        evening.Show("3 empty");
        evening.Sing("slowboat", DifficultMode::normal, 0);
        evening.Touch("best scores");
        EXPECT_EQ(evening.Rows(), "1 Lotte\n");
        evening.Show("4 first");
    }
    {
        Evening evening(second);
        StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Mister Quick");
        StorageRegistry::Instance().GetPlayerStorage().SetPlayerAvatarId("art/singers/marl/icon");
        evening.Sing("slowboat", DifficultMode::hard, 0);
        evening.Touch("best scores");
        EXPECT_EQ(evening.Rows(), "1 Mister Quick\n2 Lotte\n");
        evening.Touch("SongBoard/screen/column/back");
        evening.Touch("next songs/row/notices/ranking");
        evening.Touch("podium/second");
        evening.Touch("rows/song(Clone)");
        EXPECT_TRUE(evening.RunUntil([&] { return evening.app.scenes.ActiveName() == "ModeSelect5"; }));
        evening.Run(1);
        EXPECT_EQ(evening.Find<TextField>("search")->text, "Slow Boat")
            << "a song of the ranking should be found from a result, too";
    }
    Evening evening(first);
    evening.Load("scenes/ModeSelect5");
    evening.Run(1);
    evening.Show("5 hub");
    evening.Touch("free play");
    evening.Show("6 songs");
    evening.Touch("open/board");
    EXPECT_EQ(evening.Rows(), "1 Mister Quick\n2 Lotte\n");
    evening.Show("7 beaten");
    evening.Touch("SongBoard/screen/column/back");
    evening.Touch("FreePlay/screen/column/back");

    ASSERT_TRUE(evening.Has<Button>("ranking"));
    evening.Find<Button>("ranking")->Click();
    evening.Wait();
    EXPECT_EQ(evening.Find<Label>("podium/first/taken/name")->text, "Mister Quick");
    EXPECT_EQ(evening.Find<Label>("podium/second/taken/name")->text, "Lotte");
    evening.Show("8 ranking");
    evening.Touch("podium/first");
    EXPECT_EQ(evening.Find<Label>("song(Clone)/title")->text, "Slow Boat");
    evening.Show("9 his songs");
    evening.Touch("rows/song(Clone)");
    EXPECT_FALSE(evening.Has<PlayerPPRankingController>());
    EXPECT_EQ(evening.Find<TextField>("search")->text, "Slow Boat");
    evening.Show("10 found");

    server = nullptr;
    evening.Touch("open/board");
    evening.Show("11 gone");
    EXPECT_TRUE(evening.Has<SomethingWentWrong>());
    evening.Touch("warning/panel/ok");
    evening.Touch("SongBoard/screen/column/back");
    evening.Touch("FreePlay/screen/column/back");
    evening.Find<Button>("ranking")->Click();
    evening.Wait();
    EXPECT_EQ(evening.Find<Label>("podium/first/taken/name")->text, "Mister Quick")
        << "without a server the last known ranking should be shown";
    evening.Sing("slowboat", DifficultMode::normal, 0);
}

// Some modes have a song list of their own, to which their results lead.
TEST(TwoPlayers, ASongOfTheRankingIsFoundFromAllResults) {
    const TemporaryFolder folder;
    HomeServer server(folder / "home.db");
    server.TellPlayer(folder);
    Evening evening(folder);
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Lotte");
    evening.Sing("slowboat", DifficultMode::normal, 0);
    const auto isIn = [&](const char* scene) { return evening.app.scenes.ActiveName() == scene; };
    const std::pair<GameMode, const char*> sung[] = {{GameMode::PlinkaroFreePlay, "slowboat"},
                                                     {GameMode::CharacterTestV2, "slowboat"},
                                                     {GameMode::EventMode, "mask-blowitout"}};
    for (const auto& [mode, song] : sung) {
        SCOPED_TRACE(NameOf(mode));
        OpenSong(evening.app, song, DifficultMode::normal, mode);
        ASSERT_TRUE(evening.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }));
        TheRun().EndSong();
        ASSERT_TRUE(evening.RunUntil([&] { return isIn("GameResult"); }));
        evening.TakeWhatIsWon();
        for (const char* part : {"notices/ranking", "podium/first", "rows/song(Clone)"}) evening.Touch(part);
        EXPECT_TRUE(evening.RunUntil([&] { return isIn("ModeSelect5"); }));
        evening.Run(1);
        EXPECT_EQ(evening.Find<TextField>("search")->text, "Slow Boat");
    }
}

// By then the result is open, and the objects of the song are destroyed.
TEST(TwoPlayers, TheTotalIsPostedEvenIfTheServerAnswersLate) {
    const TemporaryFolder folder;
    HomeServer server(folder / "home.db");
    server.TellPlayer(folder);
    server.web.Serve("/songLeaderboard/leaderboard", {.body = "{}", .delay = 2});
    Evening evening(folder);
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Lotte");
    evening.Sing("slowboat", DifficultMode::normal, 0);
    const auto isTotal = [](const WebServer::Request& request) {
        return request.body.find(R"("leaderboardKey": "turnsong_pp10")") != std::string::npos;
    };
    EXPECT_TRUE(evening.RunUntil([&] { return std::ranges::any_of(server.web.Requests(), isTotal); }, 600));
}

// Points are posted again even if they are only equal, because a perfect play can't be beaten.
TEST(TwoPlayers, PointsAreSentAgainIfTheRankingWasUnavailable) {
    const TemporaryFolder folder;
    for (const bool isAway : {true, false}) {
        HomeServer server(folder / "home.db");
        server.TellPlayer(folder);
        if (isAway) server.web.Serve("/songLeaderboard/leaderboard", {.status = 503});
        Evening evening(folder);
        StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Lotte");
        evening.Sing("slowboat", DifficultMode::normal, 0);
        if (isAway) continue;
        evening.Touch("notices/ranking");
        EXPECT_EQ(evening.Find<Label>("podium/first/taken/name")->text, "Lotte");
    }
}

}
