#include "workshop/music/master.h"

#include "workshop/music/loudness.h"

#include <algorithm>
#include <cmath>

namespace music {

namespace {

constexpr double silence = -70;                          // LUFS
constexpr double voiceLead = 0.5;                        // LU by which the voices are louder than the music
constexpr float ceiling = 0.84f;                         // -1.5 dB
constexpr float attackSlope = 1 / (0.004f * sampleRate); // the gain takes at least 4 ms to fall from 1 to 0
constexpr float releaseSlope = 1 / (0.3f * sampleRate);

// Tones around 2.9 kHz are raised by 3 dB, because small speakers play little else.
constexpr double presence = 2900, presenceWidth = 1.1; // hertz, and the filter's resonance
constexpr float presenceGain = 1.41f;

void Lift(std::vector<float>& samples) {
    Filter filter;
    filter.Tune(presence, presenceWidth);
    for (float& sample : samples) {
        filter.Feed(sample);
        sample += (presenceGain - 1) * filter.band / float(presenceWidth);
    }
}

// The highest level of a sample: in the music with both voices, one or none, or in both voices without the music.
float Peak(float music, float opponent, float player) {
    const float both = opponent + player;
    return std::max({std::fabs(music), std::fabs(both), std::fabs(music + both), std::fabs(music + opponent),
                     std::fabs(music + player)});
}

} // namespace

void Master(Track& music, Track& opponent, Track& player, double loudness) {
    for (Track* track : {&music, &opponent, &player}) {
        Lift(track->left);
        Lift(track->right);
    }
    Track all = opponent;
    all.Add(player);
    if (const double sung = Loudness(all); sung > silence) {
        const float gain = FromDecibels(Loudness(music) + voiceLead - sung);
        for (Track* track : {&all, &opponent, &player}) track->Scale(gain);
    }
    all.Add(music);
    const float level = FromDecibels(loudness - Loudness(all));

    std::vector<float> gains(music.Length());
    for (size_t i = 0; i < gains.size(); ++i) {
        const float peak = std::max(Peak(music.left[i], opponent.left[i], player.left[i]),
                                    Peak(music.right[i], opponent.right[i], player.right[i]));
        gains[i] = peak * level > ceiling ? ceiling / (peak * level) : 1;
    }
    // The gain falls before a peak and rises again after it, never in a step.
    for (size_t i = gains.size() - 1; i-- > 0;) gains[i] = std::min(gains[i], gains[i + 1] + attackSlope);
    for (size_t i = 1; i < gains.size(); ++i) gains[i] = std::min(gains[i], gains[i - 1] + releaseSlope);

    for (Track* track : {&music, &opponent, &player}) {
        for (size_t i = 0; i < gains.size(); ++i) {
            track->left[i] *= gains[i] * level;
            track->right[i] *= gains[i] * level;
        }
    }
}

} // namespace music
