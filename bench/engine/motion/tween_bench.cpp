#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include <benchmark/benchmark.h>

using namespace engine;

// Moving 10,000 tweens by one frame may take at most 1 ms.
static void RunningTweens(benchmark::State& state) {
    Clock clock;
    Tweens tweens(clock);
    const Provide<Tweens> provided(tweens);
    Object root;
    for (int i = 0; i < state.range(0); ++i) {
        Object& object = *root.AddNew("note");
        if (i % 2) MoveLocal(object, {1, 2}, 1).SetLoops(-1);
        else ScaleTo(object, {1, 2}, 1).SetEase(Ease::OutBack).SetLoops(-1, true);
    }
    for (auto _ : state) {
        clock.Advance(1 / 60.0);
        tweens.Step();
    }
}
BENCHMARK(RunningTweens)->Arg(10'000)->Unit(benchmark::kMillisecond);
