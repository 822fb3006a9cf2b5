// How long it takes to draw a frame of a song without a GPU.
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <SDL.h>
#include <benchmark/benchmark.h>

namespace turnsong {

static void DrawSong(benchmark::State& state, GameMode mode, bool hasStrips, Stage::Options options = {}) {
    Stage stage("", options);
    StartGame(stage.app);
    OpenSong(stage.app, "blowitout", DifficultMode::hard, mode);
    stage.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); });
    SimulatedPlayer player(stage.app.input);
    while (GameController::THIS->clock.time < 16) player.Step(1 / 60.0), stage.Frame();
    stage.game.Find("strips")->SetActive(hasStrips);
    for (auto _ : state) stage.app.renderer.Draw(stage.game);
}

// Arg 0: without the dark strips behind the lanes. Arg 1: with them, which may take a tenth longer.
static void SongPicture(benchmark::State& state) { DrawSong(state, GameMode::StoryMode, state.range(0) == 1); }
BENCHMARK(SongPicture)->Arg(0)->Arg(1)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(200);

// On a tall phone: compares the game's software renderer, SDL's and OpenGL. The game's may take at most half as long as
// SDL's. The CPU time of the whole process counts, because OpenGL draws on several cores.
static void PhonePicture(benchmark::State& state, const char* driver) {
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, driver);
    DrawSong(state, GameMode::StoryMode, true, {.width = 1080, .height = 2400, .usesOpenGl = driver != nullptr});
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, nullptr);
}
static void OnPhone(benchmark::internal::Benchmark* row) {
    row->Unit(benchmark::kMillisecond)->Iterations(100)->MeasureProcessCPUTime();
}
BENCHMARK_CAPTURE(PhonePicture, memory, nullptr)->Apply(OnPhone);
BENCHMARK_CAPTURE(PhonePicture, memory_by_library, "software")->Apply(OnPhone);
BENCHMARK_CAPTURE(PhonePicture, opengl, "opengl")->Apply(OnPhone);

// The wide screen has as many pixels as the tall one of SongPicture. Drawing it may take a fifth longer.
static void WideSongPicture(benchmark::State& state) { DrawSong(state, GameMode::FreePlayLandscape, true); }
BENCHMARK(WideSongPicture)->Unit(benchmark::kMillisecond)->Iterations(200);

}
