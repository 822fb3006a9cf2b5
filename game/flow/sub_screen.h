#pragma once
#include "game/core/stored.h"

namespace turnsong {

// Stored for each scene: the name of the sub-screen that opens when the scene is loaded; empty for none.
inline constexpr Stored<std::string, std::string> SubScreen{"{}subScene"};

}
