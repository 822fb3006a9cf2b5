#pragma once
#include "game/core/game_mode.h"
#include <span>

namespace turnsong {

// A way to play that opens with the story.
struct UnlockableMode {
    GameMode mode;
    const int& configuredWeek;
    const char* achievementId; // of the news that it is open; none: there are none
    const char* name;
    const char* invitation; // what players read while it is closed

    int UnlockWeek() const; // the one to clear: the configured one, or the last that there is
    bool IsLocked() const;

    static std::span<const UnlockableMode> All();
    static const UnlockableMode& Of(GameMode);
};

}
