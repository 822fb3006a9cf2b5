#pragma once

#include "workshop/music/signal.h"

namespace music {

// The room that a sound is played in: what comes back from its walls.
Track Reverb(const Track& sound, double seconds);

// Repeats that wander from one side to the other and grow duller.
Track Echo(const Track& sound, double interval);

} // namespace music
