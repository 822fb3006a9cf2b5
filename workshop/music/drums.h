#pragma once

#include "workshop/music/signal.h"

#include <string>

namespace music {

// One stroke of a drum, as long as it sounds. Throws std::invalid_argument for an unknown drum.
Track StrikeDrum(const std::string& drum);

} // namespace music
