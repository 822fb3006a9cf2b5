#pragma once
#include "engine/base/record.h"

namespace turnsong {

// The boosts that the player earned for the coming run. They wait for one that is sung and in which they work.
struct BoostState {
    // The kinds of boost buttons, in the order of the flags below.
    enum BoostType { Health, SpeedDown, SpeedUp, GhostTap, LuckyStar };

    static inline bool isHealthBoostActive = false;
    static inline bool isSpeedDownActive = false;
    static inline bool isSpeedUpActive = false;
    static inline bool isGhostTapActive = false;  // wrong presses cost nothing
    static inline bool isLuckyStarActive = false; // a lucky star comes when the music starts

    static bool& Flag(BoostType);
    static bool IsOfUse(BoostType); // in the mode that is played, or chosen
    static bool Works(BoostType);   // was taken, and does something there
    static float GetHealthRate();
    static float GetSpeedRate();
    static void ClearActiveBoosts();
};
NAMED_VALUES(BoostState::BoostType, Health, SpeedDown, SpeedUp, GhostTap, LuckyStar)

}
