// What a frame of a song costs to draw, with a software renderer, which feels each covered pixel.
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static void DrawSong(benchmark::State& state, GameMode mode, bool hasStrips) {
    Stage stage;
    StartGame(stage.app);
    OpenSong(stage.app, "blowitout", DifficultMode::hard, mode);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); });
    SimulatedPlayer player(stage.app.input);
    while (GameController::THIS->clock.time < 16) player.Step(1 / 60.0), stage.Frame();
    stage.game.Find("strips")->SetActive(hasStrips);
    for (auto _ : state) stage.app.renderer.Draw(stage.game);
}

// Without and with the dark strips below the lanes: they may add a tenth.
static void SongPicture(benchmark::State& state) { DrawSong(state, GameMode::StoryMode, state.range(0) == 1); }
BENCHMARK(SongPicture)->Arg(0)->Arg(1)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(200);

// A wide picture has as many pixels, and may take a fifth longer.
static void WideSongPicture(benchmark::State& state) { DrawSong(state, GameMode::FreePlayLandscape, true); }
BENCHMARK(WideSongPicture)->Unit(benchmark::kMillisecond)->Iterations(200);

}
