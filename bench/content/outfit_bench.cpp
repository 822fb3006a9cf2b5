// A frame of a song. With argument 0, the player wears only default items. With the others, they wear another item of
// each kind, which may take at most 50 µs more. The screen is tiny, so that filling pixels hardly takes time: on a
// phone, that is the GPU's work.
#include "game/cosmetics/wardrobe.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static void SongInOutfit(benchmark::State& state) {
    Stage stage("", {.width = 27, .height = 60});
    StartGame(stage.app);
    for (const char* kind : {"", "GF-", "OP-", "NOTE-", "healthbar-", "toucheffect-", "combotext-", "countdown-"})
        Wardrobe::Instance().PutOnAnother(kind, int(state.range(0)));
    OpenSong(stage.app, "slowboat", DifficultMode::hard, GameMode::FreePlay);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); });
    SimulatedPlayer player(stage.app.input);
    std::vector<double> times;
    while (TheRun().clock.time < 60) {
        player.Step(1 / 60.0);
        const auto start = std::chrono::steady_clock::now();
        stage.app.Frame(1 / 60.0);
        stage.app.renderer.Draw(stage.game);
        times.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(times);
    // The 10th percentile, because other programs slow some of the frames down.
    for (auto _ : state) state.SetIterationTime(times[times.size() / 10]);
}
BENCHMARK(SongInOutfit)->DenseRange(0, 4)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(1);

}
