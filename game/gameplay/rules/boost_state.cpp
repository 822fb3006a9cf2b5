#include "game/gameplay/rules/boost_state.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"

namespace turnsong {

bool& BoostState::Flag(BoostType boost) {
    bool* const flags[] = {&isHealthBoostActive, &isSpeedDownActive, &isSpeedUpActive, &isGhostTapActive,
                           &isLuckyStarActive};
    return *flags[boost];
}

bool BoostState::IsUsable(BoostType boost) {
    switch (boost) {
    case Health: return TheLevel().HasHealth();
    case GhostTap: return TheLevel().HasHealth() && TheLevel().HasGhostTappingItem();
    case LuckyStar: return TheLevel().HasLuckyStarBoostItem();
    default: return true;
    }
}

// A lucky star that was earned in another mode also appears in modes that don't offer it.
bool BoostState::IsInEffect(BoostType boost) { return Flag(boost) && (boost == LuckyStar || IsUsable(boost)); }

float BoostState::GetHealthRate() { return isHealthBoostActive ? GameConfig::BOOST_HEALTH_RATE : 1; }

float BoostState::GetSpeedRate() {
    return (isSpeedDownActive ? GameConfig::BOOST_SPEED_DOWN_RATE : 1) *
           (isSpeedUpActive ? GameConfig::BOOST_SPEED_UP_RATE : 1);
}

void BoostState::ClearActiveBoosts() {
    isHealthBoostActive = isSpeedDownActive = isSpeedUpActive = isGhostTapActive = isLuckyStarActive = false;
}

}
