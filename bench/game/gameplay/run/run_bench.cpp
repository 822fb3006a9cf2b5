// A song run, headless: a frame of game logic with full lanes, and a whole song from its loading to its end.
#include "tests/support/song/song_run.h"
#include <benchmark/benchmark.h>
#include <cstdlib>

static std::size_t allocations = 0;
void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace turnsong {

static std::vector<ChartNote> EvenChart(int count, float seconds) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < count; ++i) {
        notes.push_back({2 + seconds * float(i) / float(count), i % 4, i % 10 ? 0 : 0.3f, i % 3 != 0});
    }
    return notes;
}

// Of the engine, with nothing in the game.
static std::size_t AllocationsOfAnIdleFrame() {
    App app({.hasWindow = false, .sound = {.isSilent = true}});
    app.Frame(1 / 60.0);
    const std::size_t before = allocations;
    app.game.Frame(1 / 60.0);
    return allocations - before;
}

// At most 100 µs with 40 notes, and no memory unless a note comes, is hit or leaves.
static void FrameWith40Notes(benchmark::State& state) {
    SongRun run({.notes = EvenChart(3000, 100), .seconds = 110});
    run.level->isBotPlay = true;
    run.RunTo(10);
    const std::size_t idle = AllocationsOfAnIdleFrame();
    std::vector<double> times;
    times.reserve(std::size_t(state.max_iterations));
    std::size_t notes = 0, quietFrames = 0, quietAllocations = 0;
    for (auto _ : state) {
        const double frame = 1 / 240.0;
        run.app.sound.Step(frame);
        run.app.input.BeginFrame();
        const auto before = std::tuple(run.game->boxes.size(), run.game->combo, run.game->passedNoteCount);
        const std::size_t allocationsBefore = allocations;
        const auto start = std::chrono::steady_clock::now();
        run.app.game.Frame(frame);
        times.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        state.SetIterationTime(times.back());
        notes += run.game->boxes.size();
        if (before != std::tuple(run.game->boxes.size(), run.game->combo, run.game->passedNoteCount)) continue;
        ++quietFrames;
        quietAllocations += allocations - allocationsBefore - idle;
    }
    std::ranges::nth_element(times, times.begin() + times.size() / 2);
    state.counters["median_us"] = times[times.size() / 2] * 1e6;
    state.counters["notes"] = double(notes) / double(times.size());
    state.counters["quiet_frames"] = double(quietFrames);
    state.counters["allocations_in_them"] = double(quietAllocations);
}
BENCHMARK(FrameWith40Notes)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(5000);

// At most 3 s.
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
