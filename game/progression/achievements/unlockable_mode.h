#pragma once
#include "game/core/mode_table.h"

namespace turnsong {

// A game mode that is locked until the player clears a week of the story; see Mode::weekToClear.
struct UnlockableMode {
    GameMode mode;

    int UnlockWeek() const; // the week to clear: the configured one, or the last one if there are fewer
    bool IsLocked() const;

    static std::vector<GameMode> AnnouncedModes(); // available modes whose unlocking is announced, in order
    static UnlockableMode Of(GameMode);            // throws if the mode is never locked
};

}
