#include "workshop/music/signal.h"

namespace music {

void Track::Add(const Track& other, float gain) {
    for (size_t i = 0; i < Length() && i < other.Length(); ++i) {
        left[i] += other.left[i] * gain;
        right[i] += other.right[i] * gain;
    }
}

void Track::Scale(float gain) {
    for (size_t i = 0; i < Length(); ++i) {
        left[i] *= gain;
        right[i] *= gain;
    }
}

Track Track::Cut(double from, double to) const {
    const size_t first = std::min(Length(), size_t(from * sampleRate)),
                 last = std::min(Length(), size_t(to * sampleRate));
    Track part;
    part.left.assign(left.begin() + long(first), left.begin() + long(last));
    part.right.assign(right.begin() + long(first), right.begin() + long(last));
    return part;
}

} // namespace music
