#include "game/gameplay/rules/health.h"
#include <algorithm>

namespace turnsong {

void Health::Begin(float maximum) {
    MAX_HEALTH = maximum;
    currentHealth = maximum * 0.5f;
}

void Health::Gain(int count) { SetTo(currentHealth + healthIncreaseRatio * count); }

void Health::Lose(float amount) { SetTo(currentHealth - amount); }

void Health::Lose(float amount, int minimum) {
    // Health that is already below the minimum can lose only its decimal places: 3.7 can drop to 3.
    const float floor = std::min(int(currentHealth), minimum);
    const float left = currentHealth - amount;
    currentHealth = left < floor ? floor : std::min(left, MAX_HEALTH);
}

void Health::SetTo(float health) { currentHealth = std::clamp(health, 0.0f, MAX_HEALTH); }

void Health::SetMaximum(float maximum) {
    MAX_HEALTH = std::max(maximum, 0.0f);
    SetTo(currentHealth);
}

}
