// What a player feels between a tap on "Play" and the first notes: no frame should take longer than the screen shows one,
// 16 ms. Each is measured without its picture, on the game's own thread. SLOW_FRAMES=4 tells of each that takes 4 ms.
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"
#include "tests/support/guest/guest.h"
#include <benchmark/benchmark.h>
#include <ctime>

namespace turnsong {

// Of this thread: what others do on the machine doesn't count, and neither does the wait for them.
static double MillisecondsBusy() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// Touches a part, and goes on until the song was heard for a second.
static std::vector<double> FramesUntilMusic(Guest& guest, const char* touched) {
    const char* wish = std::getenv("SLOW_FRAMES");
    const double slow = wish ? std::atof(wish) : 1e9;
    auto isHeard = [hasEnded = false]() mutable {
        const bool isPlayed = GameController::THIS && GameController::THIS->clock.time > 1;
        hasEnded |= !isPlayed;
        return hasEnded && isPlayed;
    };
    std::vector<double> frames;
    guest.app.input.Press(1, FindOnScreen(guest.game, touched).value());
    guest.app.input.Release(1);
    while (!isHeard() && frames.size() < 3000) {
        const double begin = MillisecondsBusy();
        guest.Frame();
        frames.push_back(MillisecondsBusy() - begin);
        if (frames.back() >= slow)
            std::printf("%5.2f s %6.1f ms %s\n", double(frames.size()) / 60, frames.back(), guest.Scene().c_str());
        if (!std::getenv("NO_DRAW")) guest.app.renderer.Draw(guest.game);
    }
    return frames;
}

static void Tell(benchmark::State& state, const std::string& name, std::vector<double> frames) {
    std::ranges::sort(frames, std::greater());
    state.counters[name + "_longest"] = frames[0];
    state.counters[name + "_second"] = frames[1];
    state.counters[name + "_over16"] = double(std::ranges::count_if(frames, [](double ms) { return ms > 16; }));
}

// From the list of songs, then to the next song from the first one's pause.
static void SongStart(benchmark::State& state) {
    for (auto _ : state) {
        Guest guest;
        PlayerDataStore::SetPlayGameCount(5);
        guest.Open("ModeSelect5");
        guest.Touch("free play");
        Tell(state, "first", FramesUntilMusic(guest, "open/play"));
        guest.Run(3);
        guest.Touch("hud/pause");
        Tell(state, "again", FramesUntilMusic(guest, "dialog/again"));
    }
}
BENCHMARK(SongStart)->Iterations(3)->Unit(benchmark::kMillisecond);

}
