#pragma once
#include "engine/base/service.h"
#include "game/core/player_data_store.h"

// The game's date and time: the device's local time, which testers can change in debug mode.
namespace turnsong::GameClock {

inline Date Now() {
    const Date now = The<Clock>().LocalNow();
    return PlayerDataStore::IsDebugMode ? now + PlayerDataStore::GetDebugTimeOffset() : now;
}

inline Date Today() { return std::chrono::floor<std::chrono::days>(Now()); } // midnight at the beginning of this day

// Returns true if today is later than the stored day, and stores today. If the clock was set back, it returns false
// until the next day.
inline bool BeginDay(const Stored<Date>& last) {
    const Date today = Today(), before = last();
    if (today != before) last.Set(today);
    return today > before;
}

// Sets the clock to this moment while debug mode is on. It continues from there, even after a restart of the game.
inline void SetDebugTime(Date moment) { PlayerDataStore::SetDebugTimeOffset(moment - The<Clock>().LocalNow()); }
inline void ResetDebugTime() { PlayerDataStore::SetDebugTimeOffset({}); }

}
