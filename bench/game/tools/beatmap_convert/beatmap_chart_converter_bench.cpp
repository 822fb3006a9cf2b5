#include "engine/base/log.h"
#include "engine/store/files.h"
#include "game/tools/beatmap_convert/beatmap_chart_converter.h"
#include <benchmark/benchmark.h>

namespace turnsong {
namespace {

// Converts a beatmap file to a chart file. Half of the objects are sliders, and every fifth has its own timing point.
void ConvertBeatmapOf5000Objects(benchmark::State& state) {
    Log log;
    Provide provide(log);
    std::string points, objects;
    for (int i = 0; i < 5000; ++i) {
        const int time = i * 200;
        if (i % 5 == 0) points += Format("{},{},4,1,1,60,{}\n", time, i % 50 ? -66.6667 : 333.33, i % 50 ? 0 : 1);
        if (i % 2 == 0) objects += Format("{},{},{},1,0\n", i % 512, i % 384, time);
        else objects += Format("{},{},{},2,0,B|200:100|300:150,2,140.0000012\n", i % 512, i % 384, time);
    }
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "beatmap_bench";
    Files(folder).Write("map.osu",
                        "[Difficulty]\nSliderMultiplier:1.4\n[TimingPoints]\n" + points + "[HitObjects]\n" + objects);
    for (auto _ : state) BeatmapChartConverter(folder / "map.osu", folder).Convert("A Song", "song");
    std::filesystem::remove_all(folder);
}
BENCHMARK(ConvertBeatmapOf5000Objects)->Unit(benchmark::kMillisecond);

}
}
