#pragma once
#include "engine/base/text.h"

namespace turnsong {
using namespace engine;

constexpr float letterTime = 0.05f; // seconds in which a letter is written

// Seconds that a line stands complete before the next one comes by itself. Part of it was read while it was written. A
// sign of Chinese, Japanese or Korean says as much as two letters.
inline float ReadingTime(std::string_view line) {
    constexpr float atLeast = 1, ofLetter = 1 / 15.0f;
    constexpr char32_t firstWide = 0x2e80;
    float seconds = atLeast;
    for (char32_t sign : FromUtf8(line)) seconds += ofLetter * (sign < firstWide ? 1 : 2) - letterTime;
    return seconds;
}

}
