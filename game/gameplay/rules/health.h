#pragma once

namespace turnsong {

// The player's health in a run. At 0, the run is lost.
struct Health {
    float currentHealth = 30;
    float MAX_HEALTH = 30;
    float healthIncreaseRatio = 1; // health gained per hit

    void Begin(float maximum); // starts a run with half of the maximum
    void Gain(int count);
    void Lose(float amount);              // a negative amount adds health
    void Lose(float amount, int minimum); // stops at the minimum; with 0 or -1 it can end the run
    void SetTo(float health);
    void SetMaximum(float maximum);
    float Share() const { return MAX_HEALTH > 0 ? currentHealth / MAX_HEALTH : 0; } // 0 to 1
    bool IsDead() const { return currentHealth <= 0; }
};

}
