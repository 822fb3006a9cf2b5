#pragma once
#include "engine/sound/sound.h"
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <span>

namespace engine {

// Finds the beats and the onsets of tones in samples, and measures how loud low and high tones are.
class SoundAnalysis {
public:
    static constexpr int BANDS = 16; // from low to high
    using Spectrum = std::array<float, BANDS>;

    struct Block {                         // about a hundredth of a second
        std::optional<double> beat, onset; // in seconds since the first sample; a bit before this block
        Spectrum spectrum;                 // 0 is silence, 1 as loud as music gets
    };

    SoundAnalysis(int rate, int channels);
    ~SoundAnalysis();

    void Analyse(std::span<const std::int16_t> samples, const std::function<void(const Block&)>& onBlock);

private:
    struct State;
    std::unique_ptr<State> state;
};

// The times of beats and onsets. Finding them takes a while.
struct Rhythm {
    std::vector<double> beats, onsets; // seconds
};
Rhythm FindRhythm(const Recording&);                                 // can be called on any thread
Rhythm FindRhythm(const Sound&, std::optional<double> seconds = {}); // analyses only the first `seconds`, if given

// Reports the beats and the spectrum of what a source plays, when they are heard. Only works while there are listeners.
class SoundAnalyser : public Component {
public:
    Ref<SoundSource> source;

    void Listen(const Thing* owner, std::function<void(double time)> onBeat, // seconds into the clip
                std::function<void(const SoundAnalysis::Spectrum&)> onSpectrum);

protected:
    void LateStep() override;

private:
    void BeginAt(std::int64_t frame);

    struct Listener {
        Callback<double> onBeat;
        Callback<const SoundAnalysis::Spectrum&> onSpectrum;
    };
    std::vector<Listener> listeners;
    std::shared_ptr<Sound> heard;
    std::unique_ptr<SoundAnalysis> analysis;
    std::int64_t first = 0, next = 0; // the analysed part of the clip, in samples per channel

    FIELDS(SoundAnalyser, Component, source)
};

}
