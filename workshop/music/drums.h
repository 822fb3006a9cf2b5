#pragma once

#include "workshop/music/signal.h"

#include <string>

namespace music {

bool IsDrum(const std::string& name);

// One stroke of a drum, as long as it sounds.
Track StrikeDrum(const std::string& drum);

} // namespace music
