#pragma once

#include "workshop/music/signal.h"

namespace music {

// Brings a song to the given loudness and keeps its peaks below the ceiling, whether the two tracks play together
// or one of them is silent. Both get the same gain at every sample.
void Master(Track& music, Track& voices, double loudness);

} // namespace music
