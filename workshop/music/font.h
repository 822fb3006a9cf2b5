#pragma once

#include "workshop/music/singer.h"

namespace music {

// A voice to sing with while the game runs: all its tones one after the other in one recording, and a text that tells
// where each of them lies. A tone can be held for as long as one likes.
struct Font {
    std::vector<float> samples; // one channel
    std::string text;
};

Font SingFont(const Singer& singer);

} // namespace music
