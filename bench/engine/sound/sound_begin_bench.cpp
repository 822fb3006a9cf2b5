#include "engine/base/log.h"
#include "engine/scene/game.h"
#include "engine/sound/sound.h"
#include <benchmark/benchmark.h>

using namespace engine;

// The frame in which PlayOneShot starts a sound of three minutes may take at most 1 ms, with one channel or two.
static void BeginOnce(benchmark::State& state) {
    Log log;
    const Provide<Log> providedLog(log);
    Clock clock;
    Game game(clock);
    SoundDevice device({.isSilent = true});
    const Provide<SoundDevice> provided(device);
    SoundSource& source = *game.root.AddNew("source")->Add<SoundSource>();
    const int channels = int(state.range(0));
    for (auto _ : state) {
        state.PauseTiming();
        source.Stop();
        const auto sound = std::make_shared<Sound>(Recording{44100, channels});
        sound->Samples().resize(std::size_t(180 * 44100 * channels));
        device.Step(1 / 60.0);
        state.ResumeTiming();
        source.PlayOneShot(sound);
        device.Step(1 / 60.0);
    }
}
BENCHMARK(BeginOnce)->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond)->Iterations(20);
