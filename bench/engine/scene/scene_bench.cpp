#include "engine/base/register.h"
#include "engine/scene/game.h"
#include <benchmark/benchmark.h>

namespace engine {
namespace {

class Part : public Component {
public:
    int count = 0;
    float speed = 1;
    std::string name = "a part of a stage";
    std::vector<int> steps{1, 2, 3, 4};
    Ref<Part> next;

    FIELDS(Part, Component, count, speed, name, steps, next)
};
REGISTER(Part)

Routine SleepLong() { co_yield WaitSeconds(1e6); }
Routine StayAwake() {
    for (;;) co_yield NextFrame();
}

void Frame(benchmark::State& state, Routine (*work)()) {
    Clock clock;
    Game game(clock);
    for (int i = 0; i < 10'000; ++i) game.StartRoutine(work());
    for (auto _ : state) game.Frame(1 / 60.0);
}
BENCHMARK_CAPTURE(Frame, 10000RoutinesAsleep, SleepLong)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, 10000RoutinesAwake, StayAwake)->Unit(benchmark::kMicrosecond);

void CloneOf50ObjectsWith100Components(benchmark::State& state) {
    Object original("stage");
    for (int i = 0; i < 49; ++i) original.AddNew("part");
    Part* last = nullptr;
    const auto fill = [&](Object& object) {
        for (int i = 0; i < 2; ++i) {
            Part* part = object.Add<Part>();
            part->next = last;
            last = part;
        }
    };
    fill(original);
    for (const auto& child : original.children) fill(*child);
    for (auto _ : state) benchmark::DoNotOptimize(Clone(original));
}
BENCHMARK(CloneOf50ObjectsWith100Components)->Unit(benchmark::kMicrosecond);

}
}
