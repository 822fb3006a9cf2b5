#pragma once
#include "game/core/stored.h"

namespace turnsong {

// The id of the week that was unlocked last. It is stored until the player has been told, because the game may be
// closed before that.
inline constexpr Stored<std::string, GameMode> UnannouncedWeek{"new-week-{}"};

}
