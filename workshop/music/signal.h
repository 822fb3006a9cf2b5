#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>
#include <vector>

// Building blocks of sounds: tracks, noise, oscillators and filters.
namespace music {

constexpr int sampleRate = 44100;

// Stereo samples. Both channels are equally long.
struct Track {
    std::vector<float> left, right;

    explicit Track(size_t length = 0) : left(length), right(length) {}
    size_t Length() const { return left.size(); }
    void Add(const Track& other, float gain = 1);
    void Scale(float gain);
    Track Cut(double from, double to) const; // seconds
};

inline float FromDecibels(double decibels) { return float(std::pow(10, decibels / 20)); }
inline double PitchToHertz(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

// The sine of a phase in turns (0 to 1). A fast approximation that is the same on every machine.
inline float Sine(float phase) {
    const float x = phase - std::floor(phase) - 0.5f;
    const float parabola = 16 * x * (std::fabs(x) - 0.5f);
    return parabola * (0.775f + 0.225f * std::fabs(parabola));
}

// White noise from -1 to 1.
class Noise {
public:
    explicit Noise(uint32_t seed) : state(seed * 2654435761u + 1) {}
    float Next() {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return float(state) * (2.0f / 4294967296.0f) - 1;
    }

private:
    uint32_t state;
};

// A sawtooth or pulse wave with rounded steps, which avoids aliasing in high tones. `step` is in turns per sample.
class Oscillator {
public:
    float phase = 0; // turns

    float Saw(float step) {
        Advance(step);
        return 2 * phase - 1 - Rounding(phase, step);
    }

    float Pulse(float step, float width) {
        Advance(step);
        float other = phase + 1 - width;
        other -= std::floor(other);
        const float side = (phase < width ? 1.0f : -1.0f) - (2 * width - 1); // its mean is 0, whatever the width
        return side + Rounding(phase, step) - Rounding(other, step);
    }

private:
    void Advance(float step) {
        phase += step;
        phase -= std::floor(phase);
    }

    static float Rounding(float phase, float step) {
        if (phase < step) {
            const float x = phase / step;
            return x + x - x * x - 1;
        }
        if (phase > 1 - step) {
            const float x = (phase - 1) / step;
            return x * x + x + x + 1;
        }
        return 0;
    }
};

// A state variable filter with three outputs. It can be tuned while it runs.
class Filter {
public:
    float low = 0, band = 0, high = 0;

    void Tune(double hertz, double resonance) {
        const double top = sampleRate * 0.45;
        const auto g = float(std::tan(std::numbers::pi * (hertz < top ? hertz : top) / sampleRate));
        damping = float(1 / resonance);
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }

    void Feed(float input) {
        const float difference = input - second;
        band = a1 * first + a2 * difference;
        low = second + a2 * first + a3 * difference;
        high = input - damping * band - low;
        first = 2 * band - first;
        second = 2 * low - second;
    }

private:
    float damping = 1, a1 = 0, a2 = 0, a3 = 0, first = 0, second = 0;
};

} // namespace music
