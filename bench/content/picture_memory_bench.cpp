// What the pictures of each song hold at most on a long phone, in millions of bytes: no song may want more than 150, or a phone
// ends the game. They are sung one after another, so what one leaves behind shows in the next.
#include "engine/draw/texture.h"
#include "game/catalogue/level_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

constexpr int framesPerSecond = 30, framesPerPicture = 30;

// From its loading until its result is on the screen.
static double MostHeld(Stage& stage, const std::string& song) {
    std::size_t most = 0;
    OpenSong(stage.app, song, DifficultMode::hard, GameMode::FreePlay);
    SimulatedPlayer player(stage.app.input);
    bool hasBegun = false;
    for (int frame = 0; !hasBegun || GameController::THIS || frame % framesPerPicture != 0; ++frame) {
        player.Step(1.0 / framesPerSecond);
        stage.Frame();
        if (frame % framesPerPicture == 0) stage.app.renderer.Draw(stage.game);
        hasBegun |= GameController::THIS && GameController::THIS->hasStarted;
        most = std::max(most, Texture::held);
    }
    return double(most) / 1e6;
}

static void PicturesHeld(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage("", {.width = 1080, .height = 2400, .framesPerSecond = framesPerSecond, .usesOpenGl = true});
        StartGame(stage.app);
        for (const SongPtr& song : std::vector(TheLevel().songData->listSong))
            state.counters[song->id] = MostHeld(stage, song->id);
        state.counters["slowboat again"] = MostHeld(stage, "slowboat");
    }
}
BENCHMARK(PicturesHeld)->Iterations(1)->Unit(benchmark::kSecond);

}
