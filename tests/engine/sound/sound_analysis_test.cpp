#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "engine/sound/sound_analysis.h"
#include <cmath>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

constexpr int RATE = 44100;

std::shared_ptr<Sound> Make(double seconds, const std::function<float(double)>& wave) {
    auto sound = std::make_shared<Sound>();
    sound->rate = RATE;
    for (int i = 0; i < int(seconds * RATE); ++i)
        sound->Samples().insert(sound->Samples().end(), 2, std::int16_t(20000 * wave(double(i) / RATE)));
    return sound;
}

// A short noise every half second.
std::shared_ptr<Sound> Clicks(double seconds) {
    return Make(seconds, [random = Random(1)](double time) mutable {
        return std::fmod(time, 0.5) < 0.01 ? random.Range(-1.0f, 1.0f) : 0;
    });
}

std::shared_ptr<Sound> Tone(double hertz) {
    return Make(1, [=](double time) { return float(std::sin(2 * 3.14159265 * hertz * time)); });
}

void ExpectEvenBeats(const std::vector<double>& beats, double from) {
    int count = 0;
    for (std::size_t i = 1; i < beats.size(); ++i) {
        if (beats[i - 1] < from) continue;
        EXPECT_NEAR(beats[i] - beats[i - 1], 0.5, 0.025) << "at " << beats[i];
        ++count;
    }
    EXPECT_GT(count, 30);
}

struct Analysed : testing::Test {
    void Run(double seconds) {
        for (double left = seconds; left > 1e-9; left -= 1 / 60.0) {
            device.Step(std::min(left, 1 / 60.0));
            game.Frame(1 / 60.0);
        }
    }

    Log log;
    Provide<Log> providedLog{log};
    Clock clock;
    Game game{clock};
    SoundDevice device{{.isSilent = true}};
    Provide<SoundDevice> provided{device};
    SoundSource& source = *game.root.AddNew("source")->Add<SoundSource>();
    SoundAnalyser& analyser = *source.object->Add<SoundAnalyser>();
};

}

TEST(Rhythm, OfAWholeClipIsFoundOnAnyThread) {
    const auto clicks = Clicks(30);
    Rhythm whole, part;
    std::thread other([&] { whole = FindRhythm(*clicks); });
    part = FindRhythm(*clicks, 5);
    other.join();
    ExpectEvenBeats(whole.beats, 10);
    EXPECT_NEAR(double(whole.onsets.size()), 60, 1);
    EXPECT_NEAR(double(part.onsets.size()), 10, 1);
    EXPECT_EQ(FindRhythm(*clicks, 100).onsets, whole.onsets) << "longer than the clip";

    const auto silence = FindRhythm(*Make(20, [](double) { return 0.0f; }));
    EXPECT_TRUE(silence.onsets.empty());
    EXPECT_TRUE(silence.beats.empty()) << silence.beats.size();
}

TEST(SoundAnalysis, HearsHighTonesInHighBands) {
    std::ptrdiff_t last = -1;
    for (const double hertz : {100.0, 440.0, 2000.0, 8000.0}) {
        SoundAnalysis::Spectrum spectrum{};
        SoundAnalysis(RATE, 2).Analyse(Tone(hertz)->Samples(), [&](const auto& block) { spectrum = block.spectrum; });
        const auto strongest = std::ranges::max_element(spectrum) - spectrum.begin();
        EXPECT_GT(strongest, last) << hertz;
        EXPECT_GT(spectrum[std::size_t(strongest)], 0.7) << hertz;
        EXPECT_LT(spectrum[strongest < 8 ? 15 : 0], 0.5) << hertz;
        last = strongest;
    }
}

TEST_F(Analysed, ReportsBeatsWhenTheyAreHeardAlsoAfterSeeking) {
    struct Listener : Thing {};
    Listener listener;
    std::vector<double> beats;
    double latest = 0;
    int spectra = 0;
    analyser.source = &source;
    source.clip = Clicks(60);
    source.Play();
    Run(1);
    analyser.Listen(
        &listener,
        [&](double time) {
            beats.push_back(time);
            latest = std::max(latest, source.Time() - time);
        },
        [&](const auto&) { ++spectra; });
    Run(28);
    ExpectEvenBeats(beats, 10);
    EXPECT_LT(latest, 0.1);

    beats.clear();
    source.SetTime(2);
    Run(28);
    ExpectEvenBeats(beats, 10);

    source.Pause();
    spectra = 0;
    Run(1);
    EXPECT_EQ(spectra, 0);
    source.SetTime(59);
    source.Play();
    Run(2); // past the end
    EXPECT_NEAR(spectra, RATE / 512, 2);
}
