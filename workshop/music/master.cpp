#include "workshop/music/master.h"

#include "workshop/music/loudness.h"

#include <algorithm>
#include <cmath>

namespace music {

namespace {

constexpr double silence = -70;                          // LUFS
constexpr double voiceLead = 0.5;                        // LU that the voices are louder than the music
constexpr float ceiling = 0.84f;                         // -1.5 dB
constexpr float attackSlope = 1 / (0.004f * sampleRate); // the gain falls from 1 to 0 in 4 ms at most
constexpr float releaseSlope = 1 / (0.3f * sampleRate);

// What small speakers live on: tones around 2.9 kHz are lifted by 3 dB.
constexpr double presence = 2900, presenceWidth = 1.1; // hertz, as a resonance
constexpr float presenceGain = 1.41f;

void Lift(std::vector<float>& samples) {
    Filter filter;
    filter.Tune(presence, presenceWidth);
    for (float& sample : samples) {
        filter.Feed(sample);
        sample += (presenceGain - 1) * filter.band / float(presenceWidth);
    }
}

} // namespace

void Master(Track& music, Track& voices, double loudness) {
    for (Track* track : {&music, &voices}) {
        Lift(track->left);
        Lift(track->right);
    }
    const double sung = Loudness(voices);
    if (sung > silence) voices.Scale(FromDecibels(Loudness(music) + voiceLead - sung));
    Track both = music;
    both.Add(voices);
    const float level = FromDecibels(loudness - Loudness(both));

    std::vector<float> gains(both.Length());
    for (size_t i = 0; i < gains.size(); ++i) {
        float peak = 0;
        for (const Track* track : {&both, &music, &voices}) {
            peak = std::max({peak, std::fabs(track->left[i]), std::fabs(track->right[i])});
        }
        gains[i] = peak * level > ceiling ? ceiling / (peak * level) : 1;
    }
    // Where a peak needs less, the gain goes down before it and comes back after it, never in a step.
    for (size_t i = gains.size() - 1; i-- > 0;) gains[i] = std::min(gains[i], gains[i + 1] + attackSlope);
    for (size_t i = 1; i < gains.size(); ++i) gains[i] = std::min(gains[i], gains[i - 1] + releaseSlope);

    for (Track* track : {&music, &voices}) {
        for (size_t i = 0; i < gains.size(); ++i) {
            track->left[i] *= gains[i] * level;
            track->right[i] *= gains[i] * level;
        }
    }
}

} // namespace music
