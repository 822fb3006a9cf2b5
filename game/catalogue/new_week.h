#pragma once
#include "game/core/stored.h"

namespace turnsong {

// The id of the week that a won one has just opened, until the player was told of it: he may leave before that.
inline constexpr Stored<std::string, GameMode> NewWeek{"new-week-{}"};

}
