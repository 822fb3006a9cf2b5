#pragma once
#include "game/core/stored.h"

namespace turnsong {

// The page that a scene comes back with, by the scene's name; none: it shows itself.
inline constexpr Stored<std::string, std::string> SubScreen{"{}subScene"};

}
