// The slingshot may add at most 20 µs to a frame with full lanes, and may allocate memory only if something is shot.
#include "bench/allocations.h"
#include "tests/game/modes/shooting/shooting_run.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static void AimWith40Notes(benchmark::State& state) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < 40; ++i) notes.push_back({3 + float(i) * 0.035f, i % 4, 0.1f});
    SongRun run({.notes = notes, .addMode = AddShooting});
    run.RunTo(3.1);
    auto& game = static_cast<ShottingGameController&>(*run.game);
    game.gun->PutSightAt(-2.8f);
    game.AimAndShoot();
    const std::size_t before = allocations;
    for (auto _ : state) {
        game.gun->DragSight(0);
        game.AimAndShoot();
    }
    state.counters["notes"] = double(game.boxes.size());
    state.counters["allocations"] = double(allocations - before);
}
BENCHMARK(AimWith40Notes)->Unit(benchmark::kMicrosecond);

}
