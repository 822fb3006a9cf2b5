// A duel, headless: a frame of game logic with both halves full of notes.
#include "bench/game/gameplay/run/frames.h"
#include "tests/game/modes/duel/bare_duel.h"

namespace turnsong {

// A frame may take at most 200 µs. It may allocate memory only if a note appears, is hit, missed or leaves, or if the
// view moves.
static void FrameWith40NotesOnEachSide(benchmark::State& state) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < 3200; ++i)
        notes.push_back({2 + float(i / 2) / 16, i / 2 % 4, i % 20 < 2 ? 0.3f : 0, i % 2 == 0});
    SongRun run({.notes = notes, .seconds = 110, .addMode = AddDuel});
    run.RunTo(10);
    const DuelScoreBoard& board = *static_cast<TwoZorbelGameController&>(*run.game).scoreBoard;
    MeasureFrames(state, run, [&] {
        return std::tuple(run.game->boxes.size(), run.game->passedNoteCount, board.firstPlayer.TotalNote(),
                          board.secondPlayer.TotalNote(), run.game->focusTimer == 0);
    });
}
BENCHMARK(FrameWith40NotesOnEachSide)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(5000);

}
