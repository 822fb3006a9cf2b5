#include "engine/sound/sound_analysis.h"
#include "engine/base/register.h"
#include "engine/sound/beat_tracker.h"
#include <algorithm>
#include <cmath>
#include <numbers>
extern "C" {
#include <libavutil/tx.h>
}

namespace engine {

constexpr int STEP = 512, WINDOW = 2 * STEP;  // samples from the start of one window to the next, and in a window
constexpr float LOWEST = 50, HIGHEST = 12000; // range of the spectrum, in Hz
constexpr float SOFTEST = -55, LOUDEST = -10; // shown as 0 and 1 in the spectrum, in dB
constexpr double SHORTEST_TONE = 0.08;        // seconds from one onset to the next
constexpr double LONGEST_REST = 2;            // seconds without an onset through which the beat continues
constexpr double LONGEST_GAP = 0.5;           // seconds of the clip between two frames; if longer, the song has jumped

struct SoundAnalysis::State {
    State(int rate, int channels) : rate(rate), channels(channels), beats(double(rate) / STEP) {
        const float scale = 4.0f / WINDOW; // a tone then has its own amplitude in the result
        if (av_tx_init(&context, &transform, AV_TX_FLOAT_RDFT, 0, WINDOW, &scale, 0) < 0) throw std::bad_alloc();
        for (int i = 0; i < WINDOW; ++i) hann[i] = float(0.5 - 0.5 * std::cos(2 * std::numbers::pi * i / WINDOW));
        for (int i = 0; i <= BANDS; ++i) { // bands of equal width on the mel scale
            const float hertz = (700 + LOWEST) * std::pow((700 + HIGHEST) / (700 + LOWEST), float(i) / BANDS) - 700;
            edges[i] = int(std::min(hertz / float(rate), 0.5f) * WINDOW);
        }
    }
    ~State() { av_tx_uninit(&context); }

    Block AnalyseWindow() {
        const Spectrum amplitudes = MeasureAmplitudes();
        Block block;
        // Onsets are found by the rise of the levels in dB, which shows soft tones as well. Beats are found by the rise
        // of the amplitudes, which shows mainly loud tones. The bass counts most, since it usually plays on the beat.
        float levelRise = 0, amplitudeRise = 0;
        for (std::size_t i = 0; i < BANDS; ++i) {
            const float decibels = 20 * std::log10(std::max(amplitudes[i], 1e-9f));
            block.spectrum[i] = std::clamp((decibels - SOFTEST) / (LOUDEST - SOFTEST), 0.0f, 1.0f);
            levelRise += std::max(block.spectrum[i] - lastSpectrum[i], 0.0f);
            amplitudeRise += std::max(amplitudes[i] - lastAmplitudes[i], 0.0f) * (1 - 0.6f * float(i) / BANDS);
        }
        lastSpectrum = block.spectrum;
        lastAmplitudes = amplitudes;

        // The level rises most when a tone begins halfway between the centres of two windows.
        const double time = std::max((++windows - 1.5) * STEP / rate, 0.0);
        if (levelRise > 0.2f + 1.5f * averageRise && time - lastOnset > SHORTEST_TONE) block.onset = lastOnset = time;
        averageRise += (levelRise - averageRise) / 40;
        const auto beatAge = beats.Add(amplitudeRise);
        if (beatAge && time - lastOnset < LONGEST_REST) block.beat = time - *beatAge * STEP / rate;
        return block;
    }

    // Returns the amplitude of each band, and makes room for the next samples.
    Spectrum MeasureAmplitudes() {
        for (int i = 0; i < WINDOW; ++i) windowed[i] = samples[i] * hann[i];
        std::copy(samples + STEP, samples + WINDOW, samples);
        count = WINDOW - STEP;
        transform(context, tones, windowed, sizeof(float));
        Spectrum amplitudes;
        for (std::size_t band = 0; band < BANDS; ++band) {
            float power = 0;
            for (int i = edges[band]; i < edges[band + 1]; ++i)
                power += tones[i].re * tones[i].re + tones[i].im * tones[i].im;
            amplitudes[band] = std::sqrt(power);
        }
        return amplitudes;
    }

    const int rate, channels;
    float samples[WINDOW] = {};
    int count = WINDOW - STEP; // samples in the current window; the first one begins with silence
    int windows = 0;           // number of windows analysed so far
    Spectrum lastSpectrum{}, lastAmplitudes{};
    float averageRise = 0; // average levelRise of about the last half second
    double lastOnset = -LONGEST_REST;
    BeatTracker beats;

    // The Fourier transform. It needs aligned arrays.
    AVTXContext* context = nullptr;
    av_tx_fn transform = nullptr;
    alignas(64) float windowed[WINDOW];
    alignas(64) AVComplexFloat tones[WINDOW / 2 + 1];
    float hann[WINDOW];
    int edges[BANDS + 1]; // indices in `tones` at which the bands begin
};

SoundAnalysis::SoundAnalysis(int rate, int channels) : state(std::make_unique<State>(rate, channels)) {}
SoundAnalysis::~SoundAnalysis() = default;

void SoundAnalysis::Analyse(std::span<const std::int16_t> samples, const std::function<void(const Block&)>& onBlock) {
    const auto channels = std::size_t(state->channels);
    for (std::size_t i = 0; i + channels <= samples.size(); i += channels) {
        float sum = 0;
        for (std::size_t channel = 0; channel < channels; ++channel) sum += samples[i + channel];
        state->samples[state->count++] = sum / float(channels) / 32768;
        if (state->count == WINDOW) onBlock(state->AnalyseWindow());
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
