// A song run, headless: one frame of game logic with full lanes, and a whole song from its loading to its end.
#include "tests/game/gameplay/run/song_run.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static std::vector<ChartNote> Notes(int count, float seconds) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < count; ++i) notes.push_back({2 + seconds * float(i) / float(count), i % 4, i % 10 ? 0 : 0.3f, i % 3 != 0});
    return notes;
}

// At most 100 µs with 40 notes on the lanes.
static void FrameWith40Notes(benchmark::State& state) {
    SongRun run({.notes = Notes(4000, 100), .seconds = 110});
    GameController::notDie = true;
    run.level->isBotPlay = true;
    run.RunTo(20);
    while (run.game->boxes.size() < 40) run.Frames(1);
    for (auto _ : state) {
        state.PauseTiming();
        run.app.clock.Advance(1 / 600.0);
        state.ResumeTiming();
        run.game->PlayFrame();
    }
    state.counters["notes"] = double(run.game->boxes.size());
}
BENCHMARK(FrameWith40Notes)->Iterations(2000);

// At most 3 s.
static void SongOfThreeMinutes(benchmark::State& state) {
    for (auto _ : state) {
        const std::vector<ChartNote> notes = Notes(1500, 170);
        SongRun run({.notes = notes, .seconds = 180});
        std::size_t next = 0;
        while (run.game->gameState != GameState::PRE_GAME_OVER) {
            const double now = run.game->clock.time;
            for (; next < notes.size() && notes[next].start + 0.225 <= now; ++next) {
                if (!notes[next].isPlayer) continue;
                run.Release(notes[next].lane);
                run.Press(notes[next].lane);
            }
            run.Frames(1);
        }
        state.counters["score"] = run.game->score;
        state.counters["accuracy"] = run.game->GetAccuracy();
    }
}
BENCHMARK(SongOfThreeMinutes)->Unit(benchmark::kMillisecond)->Iterations(2);

}
