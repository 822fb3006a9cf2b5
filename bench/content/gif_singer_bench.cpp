// Loads a singer with ten GIFs of ten pictures each, 350 x 320 pixels. The singer must move within 1 s and take at most
// 100 MB. Until it moves, no frame may take more than 16 ms of the main thread's CPU time, including drawing. The time
// that a frame waits for the decoders doesn't count, because with a window it wouldn't wait.
#include "engine/video/video.h"
#include "game/gameplay/stage/character_gif.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>
#include <fstream>

namespace turnsong {

static std::shared_ptr<CharacterGifData> MakeSinger(const std::filesystem::path& folder) {
    const auto data = std::make_shared<CharacterGifData>();
    for (const char* name :
         {"Idle", "Sing0", "Sing1", "Sing2", "Sing3", "MissNote0", "MissNote1", "MissNote2", "MissNote3", "hum"}) {
        const auto file = std::make_shared<const std::filesystem::path>(folder / Format("{}.gif", name));
        RunFfmpeg({"-f", "lavfi", "-i", "testsrc2=size=350x320:rate=10:duration=1"}, *file);
        GifAnimation& animation = data->animations.emplace_back();
        animation.name = name;
        animation.file = std::make_shared<FilmFile>();
        animation.file->file = file;
    }
    return data;
}

static double Milliseconds() {
    timespec worked;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &worked);
    return double(worked.tv_sec) * 1e3 + double(worked.tv_nsec) / 1e6;
}

static double Megabytes() {
    std::size_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return double(resident) * 4096 / 1e6;
}

static void GifSinger(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    const TemporaryFolder folder;
    const auto data = MakeSinger(folder);
    Stage stage("templates/Prefabs/bf-gif-prefab");
    auto& singer = *stage.Find<CharacterGif>();
    for (int i = 0; i < 60; ++i) stage.Frame();
    for (auto _ : state) {
        const double before = Megabytes();
        double most = 0, longest = 0;
        const auto begin = Clock::now();
        singer.SetCharacterData(data);
        singer.RefreshGif();
        // Runs for ten frames (0.17 s) after loading, because the GIF shows its second picture only after 0.1 s.
        for (int frames = 0; frames < 10; frames += singer.IsLoaded()) {
            const double frame = Milliseconds();
            stage.Frame();
            stage.app.renderer.Draw(stage.game);
            longest = std::max(longest, Milliseconds() - frame);
            most = std::max(most, Megabytes());
        }
        state.counters["until_it_moves_s"] = std::chrono::duration<double>(Clock::now() - begin).count();
        state.counters["longest_frame_ms"] = longest;
        state.counters["MB"] = most - before;
    }
}
BENCHMARK(GifSinger)->Iterations(1);

}
