#include "engine/sound/sound_analysis.h"
#include "engine/base/register.h"
#include <algorithm>
#include <aubio/aubio.h>
#include <cmath>

namespace engine {

constexpr int WINDOW = 1024, STEP = 512;      // samples in a window, and from the start of one window to the next
constexpr float LOWEST = 50, HIGHEST = 12000; // range of the spectrum, in Hz
constexpr float SOFTEST = -50, LOUDEST = -6;  // shown as 0 and 1 in the spectrum, in dB
constexpr float SILENCE = -90;                // dB
constexpr float HUM = 1e-4f;                  // amplitude; slightly louder than SILENCE
constexpr int LONGEST_REST = 2;               // seconds of silence through which the beat continues
constexpr double LONGEST_GAP = 0.5;           // seconds of the clip between two frames; if longer, the song has jumped

template<auto Free> struct Freed {
    template<class T> void operator()(T* thing) const { Free(thing); }
};

struct SoundAnalysis::State {
    State(int rate, int channels) : rate(rate), channels(channels) {
        if (!tempo || !onsets || !windows || !bands) throw std::runtime_error("sound of this kind can't be analysed");
        aubio_onset_set_silence(onsets.get(), SILENCE);
        aubio_filterbank_set_mel_coeffs(bands.get(), float(rate), LOWEST, std::min(HIGHEST, float(rate) / 2));
    }

    Block Look() {
        Block block;
        aubio_pvoc_do(windows.get(), samples.get(), tones.get());
        aubio_filterbank_do(bands.get(), tones.get(), strengths.get());
        for (int i = 0; i < BANDS; ++i) {
            const float decibels = 20 * std::log10(std::max(strengths->data[i], 1e-9f));
            block.spectrum[std::size_t(i)] = std::clamp((decibels - SOFTEST) / (LOUDEST - SOFTEST), 0.0f, 1.0f);
        }
        HumIfSilent();
        const bool isMusic = rest < LONGEST_REST * rate;
        aubio_onset_do(onsets.get(), samples.get(), found.get());
        if (isMusic && found->data[0] != 0) block.onset = double(aubio_onset_get_last(onsets.get())) / rate;
        aubio_tempo_do(tempo.get(), samples.get(), found.get());
        if (isMusic && found->data[0] != 0) block.beat = double(aubio_tempo_get_last(tempo.get())) / rate;
        return block;
    }

    // The library ignores what it finds in silence, but it finds a short click only in the silence that follows. So
    // silence is replaced with a barely louder level.
    void HumIfSilent() {
        const bool isSilent = aubio_silence_detection(samples.get(), SILENCE) != 0;
        rest = isSilent ? rest + STEP : 0;
        if (isSilent) fvec_set_all(samples.get(), HUM);
    }

    const int rate, channels;
    std::unique_ptr<aubio_tempo_t, Freed<del_aubio_tempo>> tempo{new_aubio_tempo("default", WINDOW, STEP, uint_t(rate))};
    std::unique_ptr<aubio_onset_t, Freed<del_aubio_onset>> onsets{new_aubio_onset("default", WINDOW, STEP, uint_t(rate))};
    std::unique_ptr<aubio_pvoc_t, Freed<del_aubio_pvoc>> windows{new_aubio_pvoc(WINDOW, STEP)};
    std::unique_ptr<aubio_filterbank_t, Freed<del_aubio_filterbank>> bands{new_aubio_filterbank(BANDS, WINDOW)};
    std::unique_ptr<fvec_t, Freed<del_fvec>> samples{new_fvec(STEP)}, found{new_fvec(2)}, strengths{new_fvec(BANDS)};
    std::unique_ptr<cvec_t, Freed<del_cvec>> tones{new_cvec(WINDOW)};
    int rest = int(LONGEST_REST * rate); // samples since the last sound; at first as after a long silence
    uint_t count = 0;                    // samples that wait for the next analysis
};

SoundAnalysis::SoundAnalysis(int rate, int channels) : state(std::make_unique<State>(rate, channels)) {}
SoundAnalysis::~SoundAnalysis() = default;

void SoundAnalysis::Analyse(std::span<const std::int16_t> samples, const std::function<void(const Block&)>& onBlock) {
    const auto channels = std::size_t(state->channels);
    for (std::size_t i = 0; i + channels <= samples.size(); i += channels) {
        float sum = 0;
        for (std::size_t channel = 0; channel < channels; ++channel) sum += samples[i + channel];
        state->samples->data[state->count++] = sum / float(channels) / 32768;
        if (state->count < STEP) continue;
        state->count = 0;
        onBlock(state->Look());
    }
}

static Rhythm Find(std::span<const std::int16_t> samples, int rate, int channels) {
    Rhythm rhythm;
    SoundAnalysis(rate, channels).Analyse(samples, [&](const SoundAnalysis::Block& block) {
        if (block.beat) rhythm.beats.push_back(*block.beat);
        if (block.onset) rhythm.onsets.push_back(*block.onset);
    });
    return rhythm;
}

Rhythm FindRhythm(const Recording& recording) { return Find(recording.samples, recording.rate, recording.channels); }

Rhythm FindRhythm(const Sound& sound, std::optional<double> seconds) {
    std::span<const std::int16_t> samples = sound.Samples();
    if (seconds) {
        const double wanted = std::max(*seconds, 0.0) * sound.rate;
        samples = samples.first(std::size_t(std::min(wanted, double(samples.size()) / sound.channels)) *
                                std::size_t(sound.channels));
    }
    return Find(samples, sound.rate, sound.channels);
}

void SoundAnalyser::Listen(const Thing* owner, std::function<void(double)> onBeat,
                           std::function<void(const SoundAnalysis::Spectrum&)> onSpectrum) {
    listeners.push_back({{owner, std::move(onBeat)}, {owner, std::move(onSpectrum)}});
}

void SoundAnalyser::BeginAt(std::int64_t frame) {
    heard = source->clip;
    analysis = std::make_unique<SoundAnalysis>(heard->rate, heard->channels);
    first = next = frame;
}

void SoundAnalyser::LateStep() {
    std::erase_if(listeners, [](const Listener& listener) { return !listener.onBeat && !listener.onSpectrum; });
    if (listeners.empty() || !source || !source->clip || !source->clip->IsReady()) return analysis.reset();
    const Sound& clip = *source->clip;
    const auto end = std::int64_t(clip.Samples().size()) / clip.channels;
    const auto now = std::min(std::int64_t(source->Time() * clip.rate), end);
    if (!analysis || heard != source->clip || now < next || double(now - next) > LONGEST_GAP * clip.rate) BeginAt(now);
    const auto channels = std::size_t(clip.channels);
    const auto samples =
        std::span(clip.Samples()).subspan(std::size_t(next) * channels, std::size_t(now - next) * channels);
    next = now;
    const auto told = listeners; // a copy, since listeners may add others; these are called next time
    analysis->Analyse(samples, [&](const SoundAnalysis::Block& block) {
        for (const Listener& listener : told) {
            if (block.beat) listener.onBeat(double(first) / clip.rate + *block.beat);
            listener.onSpectrum(block.spectrum);
        }
    });
}

REGISTER(SoundAnalyser)

}
