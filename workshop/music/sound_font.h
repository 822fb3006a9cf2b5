#pragma once

#include "workshop/music/singer.h"

namespace music {

// A singer's voice as a sound font, which the game plays live: all tones one after another in one recording, and a JSON
// text with the position of each. Each tone has a loop, so it can be held for any time.
struct SoundFont {
    std::vector<float> samples; // one channel
    std::string text;
};

SoundFont RenderSoundFont(const Singer& singer);

} // namespace music
