#pragma once

#include "workshop/music/signal.h"

namespace music {

// The reverb of a room, without the sound itself. It has died away after `seconds`.
Track Reverb(const Track& sound, double seconds);

// Echoes that alternate between left and right and get duller. `interval` is in seconds.
Track Echo(const Track& sound, double interval);

} // namespace music
