#include "workshop/music/loudness.h"

#include <cmath>

namespace music {

namespace {

constexpr double silence = -70; // LUFS

// A biquad filter with its five coefficients.
struct Weighting {
    double b0, b1, b2, a1, a2;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

    double Feed(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

// The first weighting filter of ITU-R BS.1770: the listener's head amplifies high tones.
Weighting Head() {
    const double k = std::tan(std::numbers::pi * 1681.974450955533 / sampleRate), q = 0.7071752369554196;
    const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The second weighting filter: the listener's ear hardly hears the lowest tones.
Weighting Ear() {
    const double k = std::tan(std::numbers::pi * 38.13547087602444 / sampleRate), q = 0.5003270373238773;
    const double a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

double ToLoudness(double power) { return power > 1e-8 ? -0.691 + 10 * std::log10(power) : silence; }

} // namespace

double HeardPower(std::span<const float> samples) {
    Weighting head = Head(), ear = Ear();
    double sum = 0;
    for (const float sample : samples) {
        const double heard = ear.Feed(head.Feed(sample));
        sum += heard * heard;
    }
    return samples.empty() ? 0 : sum / double(samples.size());
}

double Loudness(const Track& track) {
    // Power in steps of 0.1 s. The blocks of ITU-R BS.1770 are four steps long.
    constexpr size_t step = sampleRate / 10;
    std::vector<double> steps(track.Length() / step);
    for (const std::vector<float>* channel : {&track.left, &track.right}) {
        Weighting head = Head(), ear = Ear();
        for (size_t i = 0; i < steps.size() * step; ++i) {
            const double heard = ear.Feed(head.Feed((*channel)[i]));
            steps[i / step] += heard * heard / step;
        }
    }
    std::vector<double> blocks;
    for (size_t i = 3; i < steps.size(); ++i) {
        blocks.push_back((steps[i - 3] + steps[i - 2] + steps[i - 1] + steps[i]) / 4);
    }
    const auto mean = [&blocks](double gate) {
        double sum = 0;
        int count = 0;
        for (const double block : blocks) {
            if (ToLoudness(block) <= gate) continue;
            sum += block;
            ++count;
        }
        return ToLoudness(count ? sum / count : 0);
    };
    return mean(mean(silence) - 10);
}

} // namespace music
