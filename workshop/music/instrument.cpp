#include "workshop/music/instrument.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace music {

namespace {

constexpr int controlStep = 32; // samples between two updates of pitch and filter
constexpr float silence = 0.0005f;
constexpr double vibratoRate = 5.3;   // hertz
constexpr double vibratoDelay = 0.25; // seconds

const Instrument instruments[] = {
    // basses
    {.name = "upright",
     .low = 33,
     .saw = 0.35f,
     .sine = 0.9f,
     .cutoff = 650,
     .sweep = 2.2f,
     .sweepTime = 0.05f,
     .attack = 0.004f,
     .decay = 0.5f,
     .sustain = 0.25f,
     .release = 0.07f,
     .gain = -4,
     .room = 0.04f},
    {.name = "cello",
     .low = 33,
     .saw = 0.8f,
     .pulse = 0.2f,
     .voices = 2,
     .detune = 7,
     .cutoff = 1500,
     .sweep = 0.8f,
     .sweepTime = 0.15f,
     .attack = 0.025f,
     .decay = 0.4f,
     .sustain = 0.6f,
     .release = 0.12f,
     .vibrato = 9,
     .gain = -5,
     .room = 0.2f},
    {.name = "growl",
     .low = 33,
     .saw = 0.8f,
     .pulse = 0.5f,
     .sine = 0.7f,
     .voices = 2,
     .detune = 12,
     .cutoff = 1000,
     .sweep = 2.4f,
     .sweepTime = 0.12f,
     .resonance = 1.6f,
     .attack = 0.003f,
     .decay = 0.4f,
     .sustain = 0.75f,
     .release = 0.05f,
     .gain = -10,
     .room = 0.02f},
    {.name = "tuba",
     .low = 33,
     .saw = 0.5f,
     .sine = 0.7f,
     .cutoff = 420,
     .sweep = 1.6f,
     .sweepTime = 0.08f,
     .attack = 0.018f,
     .decay = 0.25f,
     .sustain = 0.5f,
     .release = 0.06f,
     .gain = -4,
     .room = 0.1f},
    {.name = "sub",
     .low = 31,
     .saw = 0.25f,
     .sine = 1,
     .cutoff = 420,
     .sweep = 1.2f,
     .sweepTime = 0.05f,
     .attack = 0.004f,
     .decay = 0.3f,
     .sustain = 0.8f,
     .release = 0.05f,
     .gain = -5,
     .room = 0.01f},
    {.name = "wobble",
     .low = 31,
     .saw = 1,
     .pulse = 0.6f,
     .sine = 0.5f,
     .voices = 2,
     .detune = 18,
     .cutoff = 260,
     .sweep = 4,
     .sweepTime = 0.09f,
     .resonance = 3.2f,
     .attack = 0.004f,
     .decay = 0.4f,
     .sustain = 0.85f,
     .release = 0.04f,
     .gain = -12,
     .room = 0.03f},

    // chords
    {.name = "guitar",
     .low = 52,
     .saw = 0.5f,
     .sine = 0.6f,
     .cutoff = 2600,
     .sweep = 2.2f,
     .sweepTime = 0.06f,
     .attack = 0.002f,
     .decay = 0.5f,
     .sustain = 0,
     .release = 0.22f,
     .gain = -8,
     .pan = -0.4f,
     .room = 0.18f},
    {.name = "banjo",
     .low = 57,
     .saw = 0.5f,
     .pulse = 0.6f,
     .pulseWidth = 0.16f,
     .cutoff = 2600,
     .sweep = 2,
     .sweepTime = 0.04f,
     .resonance = 1.4f,
     .attack = 0.001f,
     .decay = 0.2f,
     .sustain = 0,
     .release = 0.12f,
     .gain = -11,
     .pan = 0.45f,
     .room = 0.12f},
    {.name = "harp",
     .low = 60,
     .saw = 0.2f,
     .sine = 0.9f,
     .cutoff = 4200,
     .sweep = 1.6f,
     .sweepTime = 0.08f,
     .attack = 0.002f,
     .decay = 0.9f,
     .sustain = 0,
     .release = 0.7f,
     .gain = -10,
     .pan = -0.45f,
     .room = 0.45f,
     .echo = 0.1f},
    {.name = "epiano",
     .low = 55,
     .sine = 1,
     .voices = 2,
     .detune = 6,
     .bellRatio = 2,
     .bellDepth = 0.28f,
     .bellDecay = 0.35f,
     .cutoff = 5200,
     .attack = 0.003f,
     .decay = 0.9f,
     .sustain = 0.2f,
     .release = 0.2f,
     .gain = -16,
     .pan = -0.4f,
     .room = 0.22f,
     .echo = 0.05f},
    {.name = "glass",
     .low = 60,
     .sine = 1,
     .voices = 2,
     .detune = 9,
     .bellRatio = 2,
     .bellDepth = 0.12f,
     .bellDecay = 3,
     .attack = 0.22f,
     .decay = 0.8f,
     .sustain = 0.85f,
     .release = 0.6f,
     .vibrato = 12,
     .gain = -21,
     .pan = 0.3f,
     .room = 0.6f,
     .echo = 0.1f},
    {.name = "brass",
     .low = 55,
     .saw = 1,
     .voices = 3,
     .detune = 14,
     .cutoff = 1100,
     .sweep = 1.9f,
     .sweepTime = 0.12f,
     .attack = 0.012f,
     .decay = 0.25f,
     .sustain = 0.6f,
     .release = 0.07f,
     .gain = -13,
     .pan = 0.35f,
     .room = 0.22f},
    {.name = "pluck",
     .low = 60,
     .saw = 0.9f,
     .voices = 3,
     .detune = 16,
     .cutoff = 1400,
     .sweep = 2.8f,
     .sweepTime = 0.07f,
     .attack = 0.002f,
     .decay = 0.2f,
     .sustain = 0.05f,
     .release = 0.12f,
     .gain = -12,
     .pan = -0.3f,
     .room = 0.2f,
     .echo = 0.25f},
    {.name = "rays",
     .low = 57,
     .saw = 1,
     .voices = 5,
     .detune = 26,
     .cutoff = 5200,
     .sweep = 0.8f,
     .sweepTime = 0.2f,
     .attack = 0.008f,
     .decay = 0.4f,
     .sustain = 0.75f,
     .release = 0.16f,
     .gain = -16,
     .room = 0.3f},
    {.name = "organ",
     .low = 57,
     .pulse = 0.3f,
     .sine = 0.9f,
     .voices = 2,
     .detune = 8,
     .cutoff = 3600,
     .attack = 0.004f,
     .decay = 0.2f,
     .sustain = 0.8f,
     .release = 0.05f,
     .gain = -21,
     .pan = 0.55f,
     .room = 0.15f,
     .echo = 0.08f},
    {.name = "accordion",
     .low = 55,
     .saw = 0.45f,
     .pulse = 0.5f,
     .pulseWidth = 0.3f,
     .voices = 3,
     .detune = 16,
     .cutoff = 5200,
     .attack = 0.03f,
     .decay = 0.3f,
     .sustain = 0.85f,
     .release = 0.1f,
     .gain = -12,
     .pan = -0.5f,
     .room = 0.2f},
    {.name = "strings",
     .low = 55,
     .saw = 1,
     .voices = 3,
     .detune = 18,
     .cutoff = 4200,
     .attack = 0.12f,
     .decay = 0.5f,
     .sustain = 0.85f,
     .release = 0.35f,
     .vibrato = 6,
     .gain = -24,
     .room = 0.45f},
    {.name = "pizzicato",
     .low = 57,
     .saw = 0.6f,
     .sine = 0.6f,
     .cutoff = 1300,
     .sweep = 2.4f,
     .sweepTime = 0.03f,
     .attack = 0.002f,
     .decay = 0.13f,
     .sustain = 0,
     .release = 0.1f,
     .gain = -5,
     .pan = -0.45f,
     .room = 0.3f},
    {.name = "stab",
     .low = 55,
     .saw = 1,
     .voices = 3,
     .detune = 22,
     .cutoff = 2200,
     .sweep = 2.5f,
     .sweepTime = 0.09f,
     .resonance = 1.2f,
     .attack = 0.003f,
     .decay = 0.25f,
     .sustain = 0.35f,
     .release = 0.08f,
     .gain = -12,
     .room = 0.2f,
     .echo = 0.12f},

    // melodies
    {.name = "whistle",
     .low = 72,
     .sine = 1,
     .breath = 0.05f,
     .cutoff = 6000,
     .attack = 0.03f,
     .decay = 0.3f,
     .sustain = 0.85f,
     .release = 0.1f,
     .vibrato = 22,
     .gain = -18,
     .pan = 0.35f,
     .room = 0.35f,
     .echo = 0.2f},
    {.name = "musicbox",
     .low = 72,
     .sine = 1,
     .bellRatio = 3.99f,
     .bellDepth = 0.35f,
     .bellDecay = 0.12f,
     .attack = 0.001f,
     .decay = 0.5f,
     .sustain = 0,
     .release = 0.5f,
     .gain = -14,
     .pan = 0.5f,
     .room = 0.35f,
     .echo = 0.12f},
    {.name = "bell",
     .low = 60,
     .sine = 1,
     .bellRatio = 1.414f,
     .bellDepth = 0.9f,
     .bellDecay = 0.9f,
     .attack = 0.001f,
     .decay = 1.3f,
     .sustain = 0,
     .release = 1.3f,
     .gain = -15,
     .pan = 0.2f,
     .room = 0.5f},
    {.name = "marimba",
     .low = 60,
     .sine = 1,
     .bellRatio = 3.93f,
     .bellDepth = 0.5f,
     .bellDecay = 0.03f,
     .attack = 0.001f,
     .decay = 0.22f,
     .sustain = 0,
     .release = 0.2f,
     .gain = -14,
     .pan = -0.5f,
     .room = 0.2f},
    {.name = "horn",
     .low = 55,
     .saw = 0.9f,
     .pulse = 0.2f,
     .voices = 2,
     .detune = 10,
     .cutoff = 700,
     .sweep = 1.8f,
     .sweepTime = 0.3f,
     .attack = 0.035f,
     .decay = 0.5f,
     .sustain = 0.8f,
     .release = 0.12f,
     .vibrato = 8,
     .gain = -14,
     .pan = -0.2f,
     .room = 0.3f},
    {.name = "glow",
     .low = 67,
     .saw = 0.7f,
     .pulse = 0.5f,
     .voices = 3,
     .detune = 14,
     .cutoff = 4200,
     .sweep = 1,
     .attack = 0.005f,
     .decay = 0.3f,
     .sustain = 0.6f,
     .release = 0.12f,
     .vibrato = 14,
     .gain = -9,
     .room = 0.25f,
     .echo = 0.25f},
    {.name = "fiddle",
     .low = 62,
     .saw = 0.9f,
     .pulse = 0.2f,
     .pulseWidth = 0.3f,
     .cutoff = 3000,
     .sweep = 0.8f,
     .resonance = 1.1f,
     .attack = 0.03f,
     .decay = 0.3f,
     .sustain = 0.8f,
     .release = 0.08f,
     .vibrato = 20,
     .gain = -16,
     .pan = 0.4f,
     .room = 0.25f},
    {.name = "muted",
     .low = 67,
     .saw = 0.3f,
     .pulse = 0.7f,
     .pulseWidth = 0.14f,
     .cutoff = 1900,
     .sweep = 0.6f,
     .resonance = 2.4f,
     .attack = 0.02f,
     .decay = 0.3f,
     .sustain = 0.8f,
     .release = 0.08f,
     .vibrato = 20,
     .gain = -15,
     .pan = 0.4f,
     .room = 0.3f,
     .echo = 0.08f},
    {.name = "clarinet",
     .low = 60,
     .pulse = 0.9f,
     .sine = 0.3f,
     .breath = 0.02f,
     .cutoff = 2600,
     .sweep = 0.5f,
     .attack = 0.018f,
     .decay = 0.3f,
     .sustain = 0.85f,
     .release = 0.07f,
     .vibrato = 9,
     .gain = -14,
     .pan = 0.4f,
     .room = 0.22f},
    {.name = "chip",
     .low = 67,
     .pulse = 0.8f,
     .pulseWidth = 0.25f,
     .cutoff = 7000,
     .attack = 0.002f,
     .decay = 0.12f,
     .sustain = 0.5f,
     .release = 0.04f,
     .vibrato = 10,
     .gain = -17,
     .pan = 0.4f,
     .room = 0.08f,
     .echo = 0.25f},

    // noises
    {.name = "wind",
     .low = 60,
     .breath = 1,
     .cutoff = 500,
     .sweep = 1,
     .sweepTime = 1.2f,
     .resonance = 5,
     .attack = 0.6f,
     .decay = 1,
     .sustain = 0.7f,
     .release = 1.2f,
     .gain = -14,
     .room = 0.4f},
};

// The loudness of a tone over time (ADSR). It never jumps, so nothing clicks.
class Envelope {
public:
    explicit Envelope(const Instrument& instrument)
        : rise(1 / (instrument.attack * sampleRate)), fall(Shrink(instrument.decay)), end(Shrink(instrument.release)),
          sustain(instrument.sustain) {}

    float Next(bool isHeld) {
        if (!isHeld) {
            level *= end;
        } else if (isRising) {
            level += rise;
            if (level >= 1) {
                level = 1;
                isRising = false;
            }
        } else {
            level = sustain + (level - sustain) * fall;
        }
        return level;
    }

private:
    static float Shrink(float seconds) { return float(std::exp(-3 / (seconds * sampleRate))); }

    float rise, fall, end, sustain, level = 0;
    bool isRising = true;
};

} // namespace

const Instrument& FindInstrument(std::string_view name) {
    const auto found = std::ranges::find(instruments, name, &Instrument::name);
    if (found == std::end(instruments)) {
        throw std::invalid_argument("there is no instrument called " + std::string(name));
    }
    return *found;
}

void PlayTone(const Instrument& instrument, const Tone& tone, Track& out) {
    const auto first = size_t(tone.start * sampleRate);
    const auto held = size_t(tone.length * sampleRate);
    const float turn = (instrument.pan + 1) / 4; // panning along a quarter of a sine wave keeps the loudness

    for (int voice = 0; voice < instrument.voices; ++voice) {
        const float aside = instrument.voices > 1 ? 2.0f * voice / (instrument.voices - 1) - 1 : 0;
        const float place = std::clamp(turn + aside * 0.2f, 0.0f, 0.5f);
        const float gain = FromDecibels(instrument.gain) * tone.strength / std::sqrt(float(instrument.voices));
        const float left = gain * Sine(0.25f + place / 2), right = gain * Sine(place / 2);

        Oscillator saw, pulse;
        Filter filter;
        Envelope envelope(instrument);
        Noise noise(uint32_t(first + voice));
        float phase = 0, bellPhase = 0, step = 0, bellDepth = 0;
        saw.phase = pulse.phase = 0.37f * float(voice);

        for (size_t i = 0; first + i < out.Length(); ++i) {
            if (i % controlStep == 0) {
                const double time = double(i) / sampleRate;
                const double way = held > 0 ? std::min(1.0, double(i) / double(held)) : 1;
                const double swell = std::clamp((time - vibratoDelay) * 4, 0.0, 1.0);
                const double cents =
                    aside * instrument.detune / 2 + instrument.vibrato * swell * Sine(float(time * vibratoRate));
                const double pitch = tone.pitch + (tone.endPitch - tone.pitch) * way + cents / 100;
                step = float(PitchToHertz(pitch) / sampleRate);
                bellDepth = instrument.bellDepth * float(std::exp(-time / instrument.bellDecay));
                filter.Tune(instrument.cutoff * std::exp2(instrument.sweep * std::exp(-time / instrument.sweepTime) +
                                                          (tone.pitch - instrument.low) / 36),
                            instrument.resonance);
            }
            const float level = envelope.Next(i < held);
            if (i > held && level < silence) break;

            float sample = 0;
            if (instrument.saw > 0) sample += instrument.saw * saw.Saw(step);
            if (instrument.pulse > 0) sample += instrument.pulse * pulse.Pulse(step, instrument.pulseWidth);
            if (instrument.breath > 0) sample += instrument.breath * noise.Next();
            if (instrument.sine > 0) {
                phase += step;
                bellPhase += step * instrument.bellRatio;
                phase -= std::floor(phase);
                bellPhase -= std::floor(bellPhase);
                sample += instrument.sine * Sine(phase + bellDepth * Sine(bellPhase));
            }
            filter.Feed(sample);
            out.left[first + i] += filter.low * level * left;
            out.right[first + i] += filter.low * level * right;
        }
    }
}

} // namespace music
