#pragma once

#include "workshop/music/signal.h"

namespace music {

// Brings a song to the given loudness (LUFS) and keeps its peaks below a ceiling, whichever tracks are muted. All three
// tracks get the same gain at every sample.
void Master(Track& music, Track& opponent, Track& player, double loudness);

} // namespace music
