// The hopping mode: how long it takes to compute a frame with a chart of 20,000 notes, and to draw a frame of a normal
// song.
#include "bench/allocations.h"
#include "game/modes/hop/plinkaro_game_controller.h"
#include "game/modes/hop/plinkaro_game_manager.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static void PlayFor(Stage& stage, double songTime) {
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); });
    SimulatedPlayer player(stage.app.input);
    while (GameController::THIS->clock.time < songTime) player.Step(1 / 60.0), stage.Frame();
}

// A frame may take at most 0.1 ms, and may allocate memory only when the flame lands.
static void RoadWith20000Notes(benchmark::State& state) {
    Stage stage;
    StartGame(stage.app);
    std::string notes;
    for (int i = 0; i < 20'000; ++i) notes += Format("{}[{},{},0]", i ? "," : "", 1000 + i * 200, i * 7 % 4);
    auto chart = std::make_shared<TextAsset>();
    chart->text =
        R"({"song": {"bpm": 120, "speed": 1, "notes": [{"mustHitSection": true, "sectionNotes": [)" + notes + "]}]}}";
    stage.app.resources.Find<Template>("maps/slowboat")->object->Get<MapData>()->noteDatas = {chart};
    OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::PlinkaroFreePlay);
    PlayFor(stage, 5);
    auto& run = static_cast<PlinkaroGameController&>(*GameController::THIS);
    Player& flame = *PlinkaroGameManager::ins->player;
    double time = run.SongTime();
    std::size_t quietAllocations = 0;
    for (auto _ : state) {
        time += 1 / 60.0;
        const int landings = run.passedNoteCount;
        const std::size_t before = allocations;
        benchmark::DoNotOptimize(run.GetOpNoteByTime(float(time), true));
        flame.Run(time, 1 / 60.0f);
        if (run.passedNoteCount == landings) quietAllocations += allocations - before;
    }
    state.counters["allocations_without_landing"] = double(quietAllocations);
}
BENCHMARK(RoadWith20000Notes)->Unit(benchmark::kMicrosecond)->Iterations(2000);

// Draws a frame of a song. Arg 0: in the normal mode, with lanes. Arg 1: in the hopping mode, which may take at most
// 50 % longer.
static void PictureOfASong(benchmark::State& state) {
    Stage stage;
    StartGame(stage.app);
    OpenSong(stage.app, "blowitout", DifficultMode::hard,
             state.range(0) ? GameMode::PlinkaroFreePlay : GameMode::FreePlay);
    PlayFor(stage, 16);
    for (auto _ : state) stage.app.renderer.Draw(stage.game);
}
BENCHMARK(PictureOfASong)->Arg(0)->Arg(1)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(200);

}
