// Loads a stage of ten megabytes: from a folder, like the game's own, and from an archive, like a downloaded one.
#include "engine/app/app.h"
#include "engine/store/archive.h"
#include <benchmark/benchmark.h>
#include <thread>

using namespace engine;

namespace {

constexpr int pictures = 10, side = 580; // pixels of noise: a megabyte each

struct TenMegabytes {
    TemporaryFolder folder;
    std::filesystem::path archive = folder / "archive";

    TenMegabytes() {
        std::filesystem::create_directories(folder / "content/art");
        std::vector<Archive::Entry> entries;
        Random random(1);
        for (int i = 0; i < pictures; ++i) {
            Image32 image{side, side, std::vector<std::uint8_t>(side * side * 4)};
            for (std::uint8_t& value : image.pixels) value = std::uint8_t(random.Range(0, 256));
            const std::string name = "art/" + std::to_string(i) + ".png";
            WritePng(image, folder / "content" / name);
            entries.push_back({name, folder / "content" / name});
        }
        Archive::Write(archive, entries);
    }
};

template<class Assets> void TakeAll(Assets& assets) {
    for (int i = 0; i < pictures; ++i)
        if (!assets.template Find<Picture>("art/" + std::to_string(i))) std::abort();
}

void FromAFolder(benchmark::State& state) {
    const TenMegabytes stage;
    for (auto _ : state) {
        Resources resources({stage.folder / "content"});
        const Provide<Resources> provided(resources);
        TakeAll(resources);
    }
}

// Only the work of the main thread makes frames longer, so "longest_frame_ms" leaves out the rest.
void FromAnArchive(benchmark::State& state) {
    const TenMegabytes stage;
    Resources resources({});
    const Provide<Resources> provided(resources);
    double longest = 0;
    for (auto _ : state) {
        ArchiveLoading loading(stage.archive);
        while (!loading.IsDone()) std::this_thread::sleep_for(std::chrono::microseconds(100));
        const auto start = std::chrono::steady_clock::now();
        const auto archive = loading.Open();
        TakeAll(*archive);
        const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
        longest = std::max(longest, passed.count());
    }
    state.counters["longest_frame_ms"] = longest;
}

}

BENCHMARK(FromAFolder)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(FromAnArchive)->Unit(benchmark::kMillisecond)->UseRealTime();
