#include "workshop/music/space.h"

#include <algorithm>
#include <array>

namespace music {

namespace {

constexpr float echoFeedback = 0.42f;
constexpr double echoBrightness = 2600; // hertz
constexpr double wallBrightness = 4200; // hertz
constexpr double roomFloor = 220;       // hertz; lower tones get no reverb, because it would sound muddy

// Delays between the walls, in samples. They have no common factor, so that no tone resonates.
constexpr std::array<size_t, 8> ways = {1499, 1777, 2027, 2309, 2617, 2903, 3229, 3571};

} // namespace

Track Reverb(const Track& sound, double seconds) {
    Track out(sound.Length());
    std::array<std::vector<float>, 8> lines;
    std::array<float, 8> losses{}, dull{};
    for (size_t k = 0; k < lines.size(); ++k) {
        lines[k].resize(ways[k]);
        losses[k] = float(std::pow(0.001, double(ways[k]) / sampleRate / seconds));
    }
    const float damping = float(1 - std::exp(-2 * std::numbers::pi * wallBrightness / sampleRate));
    Filter floorLeft, floorRight;
    floorLeft.Tune(roomFloor, 0.7);
    floorRight.Tune(roomFloor, 0.7);

    for (size_t i = 0; i < sound.Length(); ++i) {
        floorLeft.Feed(sound.left[i]);
        floorRight.Feed(sound.right[i]);
        std::array<float, 8> back;
        float sum = 0;
        for (size_t k = 0; k < 8; ++k) {
            dull[k] += (lines[k][i % ways[k]] - dull[k]) * damping;
            back[k] = dull[k] * losses[k];
            sum += back[k];
        }
        // Each delay line feeds all others, without adding power.
        for (size_t k = 0; k < 8; ++k) {
            lines[k][i % ways[k]] = back[k] - sum / 4 + (k % 2 ? floorRight.high : floorLeft.high);
        }
        out.left[i] = (back[0] - back[2] + back[4] - back[6]) * 0.5f;
        out.right[i] = (back[1] - back[3] + back[5] - back[7]) * 0.5f;
    }
    return out;
}

Track Echo(const Track& sound, double interval) {
    Track out(sound.Length());
    const auto delay = std::max<size_t>(1, size_t(interval * sampleRate));
    Filter dullLeft, dullRight;
    dullLeft.Tune(echoBrightness, 0.6);
    dullRight.Tune(echoBrightness, 0.6);
    for (size_t i = delay; i < sound.Length(); ++i) {
        const size_t before = i - delay;
        dullLeft.Feed((sound.left[before] + sound.right[before]) * 0.7f + out.right[before] * echoFeedback);
        dullRight.Feed(out.left[before]);
        out.left[i] = dullLeft.low;
        out.right[i] = dullRight.low;
    }
    return out;
}

} // namespace music
