// The most memory that pictures and letters take on a tall phone, in millions of bytes. No song and no game mode may
// need more than 190. Otherwise the whole game takes more than 480, and phones close it. All songs are played one after
// another, so memory that a song doesn't free also counts for the next one.
#include "engine/draw/texture.h"
#include "game/catalogue/level_controller.h"
#include "game/core/mode_table.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/food/disk.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

constexpr int framesPerSecond = 30, framesPerPicture = 30;
constexpr int maxFrames = 200 * framesPerSecond; // the mode "dinner" has no end

// Returns the most memory in use between the start of loading and the result screen.
static double MostHeld(Stage& stage, const std::string& song, GameMode mode) {
    OpenSong(stage.app, song, DifficultMode::hard, mode);
    SimulatedPlayer player(stage.app.input);
    std::size_t most = 0;
    bool hasBegun = false, hasEnded = false;
    for (int frame = 0; !hasEnded && frame < maxFrames; ++frame) {
        // The dinner mode waits for taps on its dishes: first to start a song, then to eat the food that it earned.
        for (Disk* dish : stage.game.FindAll<Disk>()) dish->OnClick();
        player.Step(1.0 / framesPerSecond);
        stage.Frame();
        hasBegun |= GameController::THIS && GameController::THIS->hasStarted;
        if (frame % framesPerPicture == 0) {
            stage.app.renderer.Draw(stage.game);
            hasEnded = hasBegun && !GameController::THIS;
        }
        most = std::max(most, Texture::bytesInUse);
    }
    return double(most) / 1e6;
}

static void PicturesHeld(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage("", {.width = 1080, .height = 2400, .framesPerSecond = framesPerSecond, .usesOpenGl = true});
        StartGame(stage.app);
        for (const SongPtr& song : std::vector(TheLevel().songData->listSong))
            state.counters[song->id] = MostHeld(stage, song->id, GameMode::FreePlay);
        const char* largest = "fiveminutes";
        for (const GameMode mode : AllModes()) {
            if (mode == GameMode::EventMode) continue; // its songs were among those above
            state.counters[NameOf(mode)] = MostHeld(stage, largest, mode);
            if (ModeOf(mode).challengeScene.empty()) continue;
            TheLevel().gameModeChallenge = mode;
            state.counters["Challenge of " + NameOf(mode)] = MostHeld(stage, largest, GameMode::Challenge);
        }
    }
}
BENCHMARK(PicturesHeld)->Iterations(1)->Unit(benchmark::kSecond);

}
