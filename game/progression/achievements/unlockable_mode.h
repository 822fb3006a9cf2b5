#pragma once
#include "game/core/mode_table.h"

namespace turnsong {

// A way to play that opens with the story, as its row in the table of modes says.
struct UnlockableMode {
    GameMode mode;

    int UnlockWeek() const; // the one to clear: the configured one, or the last that there is
    bool IsLocked() const;

    static std::vector<GameMode> WithNews(); // that are offered; in the order in which these are told
    static UnlockableMode Of(GameMode);      // throws if it is always open
};

}
