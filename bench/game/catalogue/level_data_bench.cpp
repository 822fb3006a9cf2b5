#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/store/settings.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/level_data.h"
#include <benchmark/benchmark.h>

// To read a chart of 20,000 notes and prepare it for playing may take at most twice as long as the JSON library needs
// to parse its text.
namespace turnsong {

namespace {

constexpr int NOTES = 20'000;

struct Services {
    Log log;
    Settings settings;
    Random random;
    Provide<Log> providedLog{log};
    Provide<Settings> providedSettings{settings};
    Provide<Random> providedRandom{random};
    LevelController session;
    Services() { LevelController::ins = &session; }
};

// Four notes in each second, as two chords of two notes.
std::string ShortKeys() {
    std::string notes;
    for (int i = 0; i < NOTES; ++i) {
        notes += Format(R"({}{{"h1":{},"b1":{},"n1":{},"f1":{},"q1":""}})", i ? "," : "", i % 4,
                        float(i / 4 * 4 + i % 2) * 0.25f, i % 8 ? 0.0f : 0.75f, i / 32 % 2 == 0);
    }
    return R"({"bpm":120,"e1":20000,"g1":[{"o1":[[)" + notes + "]]}]}";
}

std::string Sections() {
    std::string sections;
    for (int i = 0; i < NOTES; i += 16) {
        sections += i ? "," : "";
        sections += Format(
            R"({{"sectionBeats":4,"typeOfSection":0,"mustHitSection":{},"changeBPM":false,"bpm":120,"sectionNotes":[)",
            i / 32 % 2 == 0);
        for (int k = 0; k < 16; ++k)
            sections +=
                Format("{}[{},{},{}]", k ? "," : "", float(i + k / 2 * 2) * 125.125f, k % 4, k % 8 ? 0.0f : 375.5f);
        sections += "]}";
    }
    return R"({"song":{"song":"x","bpm":120,"speed":1.5,"notes":[)" + sections + "]}}";
}

void JsonAlone(benchmark::State& state, const std::string& text) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
}

void Load(benchmark::State& state, const std::string& text) {
    Services services;
    TextAsset chart;
    chart.text = text;
    for (auto _ : state) {
        LevelData data;
        if (!data.Init(chart) || data.boxes.size() != NOTES) state.SkipWithError("the chart was not read");
    }
}

void AskWhileNoneIsDue(benchmark::State& state) {
    Services services;
    TextAsset chart;
    chart.text = Sections();
    LevelData data;
    data.Init(chart);
    data.GetNextNote(100);
    for (auto _ : state) benchmark::DoNotOptimize(data.GetNextNote(100));
}

BENCHMARK_CAPTURE(JsonAlone, shortKeys, ShortKeys())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Load, shortKeys, ShortKeys())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(JsonAlone, sections, Sections())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Load, sections, Sections())->Unit(benchmark::kMillisecond);
BENCHMARK(AskWhileNoneIsDue);

}

}
