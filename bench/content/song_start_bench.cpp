// Stutter between a tap on "Play" and the first notes: no frame should take longer than 16 ms, the time for which a
// screen shows it. Only the CPU time of the main thread counts, without drawing. With SLOW_FRAMES=4, frames that take 4
// ms or longer are printed.
#include "game/core/mode_table.h"
#include "game/core/player_data_store.h"
#include "game/flow/scene_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "tests/support/playthrough/playthrough.h"
#include <benchmark/benchmark.h>
#include <ctime>

namespace turnsong {

// CPU time of this thread. Neither other programs nor waiting for other threads count.
static double MillisecondsBusy() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

struct Longest {
    double frame = 0; // milliseconds
    std::string when;
    int over16 = 0; // number of frames that took longer than 16 ms
};

// Runs frame by frame until `isOver`, and remembers the longest frame.
static void Measure(Playthrough& player, const std::string& what, Longest& longest, const std::function<bool()>& isOver) {
    static const char* wish = std::getenv("SLOW_FRAMES");
    static const double slow = wish ? std::atof(wish) : 1e9;
    for (int frames = 1; frames < 3000 && !isOver(); ++frames) {
        const double begin = MillisecondsBusy();
        player.Frame();
        const double length = MillisecondsBusy() - begin;
        const std::string when = Format("{}, {} s, {}", what, ShowNumber(frames / 60.0, "0.##"), player.Scene());
        if (length >= slow) std::printf("%6.1f ms %s\n", length, when.c_str());
        if (length > longest.frame) longest.frame = length, longest.when = when;
        longest.over16 += length > 16;
    }
}

// Waits for the music of the next song, not of the one that is still playing.
static void MeasureUntilMusic(Playthrough& player, const std::string& what, Longest& longest) {
    Measure(player, what, longest, [hasLastEnded = false]() mutable {
        const bool isHeard = GameController::THIS && GameController::THIS->clock.time > 1;
        hasLastEnded |= !isHeard;
        return hasLastEnded && isHeard;
    });
}

static void Enter(Playthrough& player, const std::string& id, GameMode mode) {
    SceneController& scene = *player.Find<SceneController>();
    const SongPtr song = *std::ranges::find(TheLevel().listAllSongs, id, &Song::id);
    scene.PrepareSong(song, {&scene, [&scene, song, mode] { scene.EnterSong({.song = song, .mode = mode}); }});
}

static void Tell(benchmark::State& state, const Longest& longest) {
    state.SetLabel(longest.when);
    state.counters["longest"] = longest.frame;
    state.counters["over16"] = longest.over16;
}

// From the hub into each song of free play, which is then restarted from its pause menu.
static void EachSong(benchmark::State& state) {
    Longest longest;
    for (auto _ : state) {
        Playthrough player;
        PlayerDataStore::SetPlayGameCount(5);
        std::vector<std::string> ids;
        for (const SongPtr& song : TheLevel().listAllSongs)
            if (song->isIncludeInBuild) ids.push_back(song->id);
        for (const std::string& id : ids) {
            player.Open("ModeSelect5");
            Enter(player, id, GameMode::FreePlay);
            MeasureUntilMusic(player, id, longest);
            player.Run(1);
            player.Touch("hud/pause");
            player.Tap("dialog/again", 0);
            MeasureUntilMusic(player, id + " again", longest);
        }
    }
    Tell(state, longest);
}
BENCHMARK(EachSong)->Iterations(1)->Unit(benchmark::kMillisecond);

// From the hub into each game mode.
static void EachMode(benchmark::State& state) {
    Longest longest;
    for (auto _ : state) {
        Playthrough player;
        PlayerDataStore::SetPlayGameCount(5);
        for (const GameMode mode : AllModes()) {
            player.Open("ModeSelect5");
            Enter(player, "blowitout", mode);
            MeasureUntilMusic(player, NameOf(mode), longest);
        }
    }
    Tell(state, longest);
}
BENCHMARK(EachMode)->Iterations(1)->Unit(benchmark::kMillisecond);

// From the hub through the other screens, one after another.
static void EachScreen(benchmark::State& state) {
    Longest longest;
    for (auto _ : state) {
        Playthrough player;
        PlayerDataStore::SetPlayGameCount(5);
        player.Open("ModeSelect5");
        for (const char* scene : {"Home", "ModeSelect5", "GameResult", "Leaderboard", "EventRegular"}) {
            player.Find<SceneController>()->LoadScene(scene);
            Measure(player, scene, longest,
                    [&, end = player.clock.unscaled + 1.5] { return player.clock.unscaled > end; });
        }
    }
    Tell(state, longest);
}
BENCHMARK(EachScreen)->Iterations(1)->Unit(benchmark::kMillisecond);

}
