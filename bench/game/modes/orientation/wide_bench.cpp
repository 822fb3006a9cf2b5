// A wide song, headless: a frame of game logic with notes on all eight lanes.
#include "bench/game/gameplay/run/frames.h"
#include "tests/game/modes/orientation/bare_wide_song.h"

namespace turnsong {

// A frame may take at most 100 µs, and may allocate memory only if a note appears, is hit or leaves.
static void FrameWith40NotesOnEightLanes(benchmark::State& state) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < 3000; ++i) notes.push_back({2 + float(i) / 30, i % 4, i % 10 ? 0 : 0.3f, i % 8 < 4});
    SongRun run({.notes = notes, .seconds = 110, .addMode = AddWideSong});
    run.level->isBotPlay = true;
    run.RunTo(10);
    MeasureFrames(state, run,
                  [&] { return std::tuple(run.game->boxes.size(), run.game->combo, run.game->passedNoteCount); });
}
BENCHMARK(FrameWith40NotesOnEightLanes)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(5000);

}
