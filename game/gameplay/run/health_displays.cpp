#include "game/gameplay/run/health_displays.h"
#include "engine/base/register.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr float minFall = 0.0001f; // share of the whole bar; a smaller fall doesn't count

static bool IsPlaying() { return GameController::THIS && GameController::THIS->isPlaying(); }

void HealthBarAnimation::Step() {
    if (!animator || !IsPlaying() || !GameController::THIS->healthBar) return;
    const float value = GameController::THIS->healthBar->iconSlider->value;
    const bool rises = value > lastValue && runWhenIncrease, falls = value - lastValue < -minFall && runWhenDescrease;
    if (lastValue < 0 || rises || falls) lastValue = value;
    animator->PlayAt(animationName, isReverse ? 1 - lastValue : lastValue);
    animator->speed = 0;
}

void PlayerHealth2::Change(int delta) { SetHP(currentHealth + delta); }

void PlayerHealth2::SetHP(int health) {
    if (!IsPlaying()) return;
    currentHealth = std::clamp(health, 0, maxHealth);
    FireHealthTriggers();
    if (currentHealth < 1) GameController::THIS->PreGameOver();
}

void PlayerHealth2::RecoverFull() {
    currentHealth = maxHealth;
    FireHealthTriggers();
}

void PlayerHealth2::FireHealthTriggers() {
    for (const PlayerHealthChange& change : listHealthChangeTrigger) {
        const bool isWithin = change.minHealth <= currentHealth && currentHealth <= change.maxHealth;
        if (isWithin && change.animationTrigger) change.animationTrigger->Trigger();
    }
}

REGISTER(HealthBarAnimation)
REGISTER(PlayerHealthChange)
REGISTER(PlayerHealth2)

}
