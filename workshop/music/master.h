#pragma once

#include "workshop/music/signal.h"

namespace music {

// Brings a song to the given loudness and keeps its peaks below the ceiling, whoever of the three is silent. All get the
// same gain at every sample.
void Master(Track& music, Track& opponent, Track& player, double loudness);

} // namespace music
