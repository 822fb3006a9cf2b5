// A leaderboard of 100 rows, from the server's answer to the frame that shows it. No frame may take longer than 16 ms.
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/screens/score_board.h"
#include "game/ui/loading/loading_screen.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <benchmark/benchmark.h>

using namespace turnsong;

static void BoardOfAHundredRows(benchmark::State& state) {
    const TemporaryFolder folder;
    HomeServer server(folder / "home.db");
    server.ConfigurePlayer(folder);
    std::string rows;
    for (int i = 0; i < 100; ++i)
        rows += Format("{}{{\"playerId\": \"player{}_Somebody {}_art/singers/marl/icon\", \"score\": {}}}",
                       i ? ", " : "", i, i, 99'999 - i);
    server.web.Serve("/songLeaderboard/leaderboard", {.body = "{\"board\": [" + rows + "]}"});

    Stage stage("", {.data = folder});
    GameConfig::Reset();
    stage.game.root.AddNew("session")->Add<LevelController>();
    stage.game.root.AddNew("scene")->Add<SceneController>();
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Lotte");
    auto& board = SongLeaderboardController::OfScene();
    double longest = 0;
    for (auto _ : state) {
        board.Show(LevelController::ins->listAllSongs.front());
        stage.Run(0.45); // the board waits a moment before it sends its request
        while (!stage.Has<LeaderboardItemController>("rows/player(Clone)")) {
            const auto start = std::chrono::steady_clock::now();
            stage.Frame();
            const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
            longest = std::max(longest, passed.count());
        }
    }
    state.counters["longest_frame_ms"] = longest;
}
BENCHMARK(BoardOfAHundredRows)->Unit(benchmark::kMillisecond)->UseRealTime();
