#pragma once
#include "bench/allocations.h"
#include "tests/support/song/song_run.h"
#include <benchmark/benchmark.h>

namespace turnsong {

// Allocations of the engine itself, in a game without objects.
inline std::size_t AllocationsOfAnIdleFrame() {
    App app({.hasWindow = false, .sound = {.isSilent = true}});
    app.Frame(1 / 60.0);
    const std::size_t before = allocations;
    app.game.Frame(1 / 60.0);
    return allocations - before;
}

// Measures how long a frame of game logic takes, and counts the allocations of quiet frames, which should make none. A
// frame is quiet if the value that `eventful` returns stays the same, because no note appears, is hit or leaves.
template<class Eventful> void MeasureFrames(benchmark::State& state, SongRun& run, Eventful eventful) {
    const std::size_t idle = AllocationsOfAnIdleFrame();
    std::vector<double> times;
    times.reserve(std::size_t(state.max_iterations));
    std::size_t notes = 0, quietFrames = 0, quietAllocations = 0;
    for (auto _ : state) {
        const double frame = 1 / 240.0;
        run.app.sound.Step(frame);
        run.app.input.BeginFrame();
        const auto before = eventful();
        const std::size_t allocationsBefore = allocations;
        const auto start = std::chrono::steady_clock::now();
        run.app.game.Frame(frame);
        times.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        state.SetIterationTime(times.back());
        notes += run.game->boxes.size();
        if (before != eventful()) continue;
        ++quietFrames;
        quietAllocations += allocations - allocationsBefore - idle;
    }
    std::ranges::nth_element(times, times.begin() + times.size() / 2);
    state.counters["median_us"] = times[times.size() / 2] * 1e6;
    state.counters["notes"] = double(notes) / double(times.size());
    state.counters["quiet_frames"] = double(quietFrames);
    state.counters["allocations_in_them"] = double(quietAllocations);
}

}
