// A song, headless: a frame of game logic with full lanes, and a whole song from its loading to its end.
#include "bench/game/gameplay/run/frames.h"

namespace turnsong {

static std::vector<ChartNote> EvenChart(int count, float seconds) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < count; ++i) {
        notes.push_back({2 + seconds * float(i) / float(count), i % 4, i % 10 ? 0 : 0.3f, i % 3 != 0});
    }
    return notes;
}

// A frame may take at most 100 µs, and may allocate memory only if a note appears, is hit or leaves.
static void FrameWith40Notes(benchmark::State& state) {
    SongRun run({.notes = EvenChart(3000, 100), .seconds = 110});
    run.level->isBotPlay = true;
    run.RunTo(10);
    MeasureFrames(state, run,
                  [&] { return std::tuple(run.game->boxes.size(), run.game->combo, run.game->passedNoteCount); });
}
BENCHMARK(FrameWith40Notes)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(5000);

// Loading and playing the whole song may take at most 3 s.
static void SongOfThreeMinutes(benchmark::State& state) {
    for (auto _ : state) {
        const std::vector<ChartNote> notes = EvenChart(1500, 170);
        SongRun run({.notes = notes, .seconds = 180});
        std::size_t next = 0;
        while (run.game->gameState != GameState::PRE_GAME_OVER && run.game->gameState != GameState::GAME_OVER) {
            for (; next < notes.size() && notes[next].start + 0.225f <= run.game->clock.time; ++next) {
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
