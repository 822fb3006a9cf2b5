#pragma once
#include "engine/base/service.h"
#include "game/core/player_data_store.h"

// What day and time it is for the game: the device's local time. In debug mode testers can move it.
namespace turnsong::GameClock {

inline Date Now() {
    const Date now = The<Clock>().LocalNow();
    return PlayerDataStore::IsDebugMode ? now + PlayerDataStore::GetDebugTimeOffset() : now;
}

inline Date Today() { return std::chrono::floor<std::chrono::days>(Now()); } // begins at midnight

// Whether a later day has begun than the one that is kept. A clock that was set back begins none, but the next day does.
inline bool BeginDay(const Stored<Date>& last) {
    const Date today = Today(), before = last();
    if (today != before) last.Set(today);
    return today > before;
}

// From now on, while debug mode is on, the clock runs from this moment. Kept over restarts.
inline void SetDebugTime(Date moment) { PlayerDataStore::SetDebugTimeOffset(moment - The<Clock>().LocalNow()); }
inline void ResetDebugTime() { PlayerDataStore::SetDebugTimeOffset({}); }

}
