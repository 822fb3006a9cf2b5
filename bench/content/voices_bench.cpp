// Singers with voices of their own: eight tones at once may take 50 µs of a frame, and two voices 100 ms while a song
// loads. Four minutes of the player's own music must be read and analysed within 3 s.
#include "engine/sound/sound_analysis.h"
#include "engine/sound/wave_file.h"
#include "game/gameplay/stage/own_voices.h"
#include "game/gameplay/stage/piano_sound_controller.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static Character& AddSinger(Stage& stage, const char* id) {
    return *Instantiate("chars/" + std::string(id), &stage.game.root)->Get<Character>();
}

static void TwoVoices(benchmark::State& state) {
    Stage stage("", {.width = 27, .height = 60});
    StartGame(stage.app);
    for (auto _ : state) {
        for (const char* id : {"clove", "marl"}) AddSinger(stage, id).InitSoundFont(LevelData(), true);
        state.PauseTiming();
        stage.app.resources.ForgetUnused();
        state.ResumeTiming();
    }
}
BENCHMARK(TwoVoices)->Unit(benchmark::kMillisecond)->Iterations(1);

static void FrameWithTones(benchmark::State& state) {
    Stage stage("", {.width = 27, .height = 60});
    StartGame(stage.app);
    Character& clove = AddSinger(stage, "clove");
    clove.InitSoundFont(LevelData(), true);
    const auto sing = [&](int key) { clove.SingTone({.length = 1000, .midi = key}); };
    for (int i = 0; i < state.range(0); ++i) sing(60 + i);
    stage.Run(0.1);
    for (auto _ : state) stage.app.Frame(1 / 60.0);
}
BENCHMARK(FrameWithTones)->Arg(0)->Arg(8)->Unit(benchmark::kMicrosecond);

static void ReadOwnMusic(benchmark::State& state) {
    constexpr int rate = 44100, seconds = 240;
    const auto file = std::filesystem::temp_directory_path() / "turnsong-own-music.wav";
    {
        std::vector<std::int16_t> second(std::size_t(rate) * 2);
        for (std::size_t i = 0; i < second.size(); ++i)
            second[i] = std::int16_t(std::sin(double(i) * 0.03) * 20000 * std::exp(-double(i % 11025) / 2000));
        WaveFile wave(file.string(), rate);
        for (int i = 0; i < seconds; ++i) wave.Add(second);
    }
    for (auto _ : state) benchmark::DoNotOptimize(FindRhythm(*ReadSound(file.string())).onsets.size());
    std::filesystem::remove(file);
}
BENCHMARK(ReadOwnMusic)->Unit(benchmark::kSecond)->Iterations(1);

}
