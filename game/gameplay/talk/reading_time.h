#pragma once
#include "engine/base/text.h"

namespace turnsong {
using namespace engine;

constexpr float letterTime = 0.05f; // seconds to type a letter

// How many seconds a complete line stays before the next one comes by itself. That is less than the time to read it,
// because the player has read part of it while it was typed. A Chinese, Japanese or Korean character counts as two
// letters.
inline float ReadingTime(std::string_view line) {
    constexpr float atLeast = 1, ofLetter = 1 / 15.0f;
    constexpr char32_t firstWide = 0x2e80;
    float seconds = atLeast;
    for (char32_t sign : FromUtf8(line)) seconds += ofLetter * (sign < firstWide ? 1 : 2) - letterTime;
    return seconds;
}

}
