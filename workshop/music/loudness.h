#pragma once

#include "workshop/music/signal.h"

#include <span>

// How loud people hear a sound (ITU-R BS.1770).
namespace music {

// The mean power of one channel, weighted as the ear does it.
double HeardPower(std::span<const float> samples);

// In LUFS. Rests don't count, and silence gives -70.
double Loudness(const Track& track);

} // namespace music
