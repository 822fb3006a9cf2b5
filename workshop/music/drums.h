#pragma once

#include "workshop/music/signal.h"

#include <string>

namespace music {

bool IsDrum(const std::string& name);

// One stroke of a drum, until it has died away.
Track StrikeDrum(const std::string& drum);

} // namespace music
