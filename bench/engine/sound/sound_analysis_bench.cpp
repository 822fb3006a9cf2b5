#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/scene/game.h"
#include "engine/sound/sound_analysis.h"
#include <benchmark/benchmark.h>
#include <chrono>
#include <cmath>

using namespace engine;

static std::shared_ptr<Sound> Music(int seconds) {
    auto sound = std::make_shared<Sound>();
    Random random(1);
    for (int i = 0; i < seconds * sound->rate; ++i) {
        const float drum = i % 22050 < 4000 ? random.Range(-8000.0f, 8000.0f) : 0;
        sound->Samples().insert(sound->Samples().end(), 2, std::int16_t(9000 * std::sin(0.03 * i) + drum));
    }
    return sound;
}

// A frame while something listens to the beats may take at most 0.1 ms. "worst" is the slowest frame, in ms.
static void AnalysedFrame(benchmark::State& state) {
    Log log;
    const Provide<Log> providedLog(log);
    Clock clock;
    Game game(clock);
    auto& source = *game.root.AddNew("source")->Add<SoundSource>();
    source.clip = Music(30);
    auto& analyser = *source.object->Add<SoundAnalyser>();
    analyser.source = &source;
    analyser.Listen(&game.root, [](double) {}, [](const auto&) {});
    double time = 0, worst = 0;
    for (auto _ : state) {
        time = time < 29 ? time + 1 / 60.0 : 0;
        source.SetTime(time);
        const auto begin = std::chrono::steady_clock::now();
        game.Frame(1 / 60.0);
        worst = std::max(worst,
                         std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    }
    state.counters["worst"] = worst;
}
BENCHMARK(AnalysedFrame)->Unit(benchmark::kMillisecond);

// A song of three minutes, which the game analyses in the background.
static void WholeSong(benchmark::State& state) {
    const auto song = Music(180);
    for (auto _ : state) benchmark::DoNotOptimize(FindRhythm(*song));
}
BENCHMARK(WholeSong)->Unit(benchmark::kMillisecond);
