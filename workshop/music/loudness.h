#pragma once

#include "workshop/music/signal.h"

#include <span>

// How loud a sound is to the human ear (ITU-R BS.1770).
namespace music {

// Returns the mean power of one channel, weighted like the sensitivity of the ear.
double HeardPower(std::span<const float> samples);

// Returns LUFS. Rests don't count, and silence gives -70.
double Loudness(const Track& track);

} // namespace music
