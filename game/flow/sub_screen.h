#pragma once
#include "game/core/stored.h"

namespace turnsong {

// The name of the sub-screen that a scene opens when it is loaded, by the scene's name; empty for none.
inline constexpr Stored<std::string, std::string> SubScreen{"{}subScene"};

}
