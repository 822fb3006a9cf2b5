#pragma once
#include "engine/base/record.h"

namespace turnsong {

// Boosts that the player earned for the next run. A boost stays active until the end of a run in which it has an effect
// and at least one note was hit or missed. Only the lucky star is used up as soon as it appears.
struct BoostState {
    // The kinds of boost buttons, in the order of the flags below.
    enum BoostType { Health, SpeedDown, SpeedUp, GhostTap, LuckyStar };

    static inline bool isHealthBoostActive = false;
    static inline bool isSpeedDownActive = false;
    static inline bool isSpeedUpActive = false;
    static inline bool isGhostTapActive = false;  // wrong presses aren't punished
    static inline bool isLuckyStarActive = false; // a lucky star appears when the music starts

    static bool& Flag(BoostType);
    static bool IsUsable(BoostType);   // whether the current game mode offers it
    static bool IsInEffect(BoostType); // whether it is active, and has an effect in the current game mode
    static float GetHealthRate();
    static float GetSpeedRate();
    static void ClearActiveBoosts();
};
NAMED_VALUES(BoostState::BoostType, Health, SpeedDown, SpeedUp, GhostTap, LuckyStar)

}
