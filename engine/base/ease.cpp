#include "engine/base/ease.h"
#include <cmath>
#include <numbers>

namespace engine {

constexpr float OVERSHOOT = 1.70158f; // lets Back overshoot by 10%
constexpr float SWING = 0.3f;         // period of Elastic's oscillation, as a share of the whole curve

static float Bounce(float t) {
    constexpr float steepness = 7.5625f;
    const struct {
        float end, middle, low;
    } bounces[] = {{1 / 2.75f, 0, 0},
                   {2 / 2.75f, 1.5f / 2.75f, 0.75f},
                   {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f},
                   {1, 2.625f / 2.75f, 0.984375f}};
    for (const auto& [end, middle, low] : bounces)
        if (t < end) return steepness * (t - middle) * (t - middle) + low;
    return 1;
}

// The In curve of each family. Out and InOut are made from it by mirroring.
static float Begin(Ease family, float t) {
    constexpr float pi = std::numbers::pi_v<float>;
    switch (family) {
    case Ease::InSine: return 1 - std::cos(t * pi / 2);
    case Ease::InQuad: return t * t;
    case Ease::InCubic: return t * t * t;
    case Ease::InQuart: return t * t * t * t;
    case Ease::InQuint: return t * t * t * t * t;
    case Ease::InExpo: return std::exp2(10 * (t - 1));
    case Ease::InCirc: return 1 - std::sqrt(1 - t * t);
    case Ease::InBack: return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);
    case Ease::InElastic: return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - SWING / 4) * 2 * pi / SWING);
    case Ease::InBounce: return 1 - Bounce(1 - t);
    default: return t;
    }
}

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    const int index = int(ease) - 1, half = index % 3; // half: 0 for In, 1 for Out, 2 for InOut
    const auto family = Ease(index - half + 1);
    if (half == 0) return Begin(family, t);
    if (half == 1) return 1 - Begin(family, 1 - t);
    return t < 0.5f ? Begin(family, 2 * t) / 2 : 1 - Begin(family, 2 - 2 * t) / 2;
}

}
