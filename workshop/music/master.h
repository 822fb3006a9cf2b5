#pragma once

#include "workshop/music/signal.h"

namespace music {

// Brings a song to the given loudness (LUFS) and keeps its peaks below a ceiling, even if the music is muted, or one or
// both of the voices. All three tracks get the same gain at every sample.
void Master(Track& music, Track& opponent, Track& player, double loudness);

} // namespace music
