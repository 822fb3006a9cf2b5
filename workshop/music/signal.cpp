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

} // namespace music
