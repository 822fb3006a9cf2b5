#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>
#include <ctime>

using namespace turnsong;

// CPU time of this thread in milliseconds, which other programs don't affect.
static double Worked() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// The song "Wide Awake" with its film, fountains, letters and coffee, drawn with 540 x 960 pixels. Once the music
// plays, no frame may take more than 16 ms. "worst" is the slowest one, in ms, and "usual" the average.
static void LanternShow(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage;
        StartGame(stage.app);
        OpenSong(stage.app, "wideawake", DifficultMode::normal, GameMode::FreePlay);
        stage.RunUntil([] { return GameController::THIS && GameController::THIS->clock.time > 0; });
        stage.app.renderer.Draw(stage.game); // not measured, because the first frame takes longer
        SimulatedPlayer player(stage.app.input);
        double worst = 0, sum = 0;
        int frames = 0;
        for (; GameController::THIS && GameController::THIS->clock.time < 50; ++frames) {
            player.Step(1 / 60.0);
            const double begin = Worked();
            stage.Frame();
            stage.app.renderer.Draw(stage.game);
            const double taken = Worked() - begin;
            worst = std::max(worst, taken);
            sum += taken;
        }
        state.counters["worst"] = worst;
        state.counters["usual"] = sum / frames;
    }
}
BENCHMARK(LanternShow)->Unit(benchmark::kMillisecond)->Iterations(1);
