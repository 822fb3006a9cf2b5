#pragma once

namespace turnsong {

// The player's health in a run. It ends the run at 0.
struct Health {
    float currentHealth = 30;
    float MAX_HEALTH = 30;
    float healthIncreaseRatio = 1; // gained per hit

    void Begin(float maximum); // a run begins with half of it
    void Gain(int count);
    void Lose(float amount);              // a negative loss is a gain
    void Lose(float amount, int minimum); // not below the minimum; -1 lets the player die of it
    void SetTo(float health);
    void SetMaximum(float maximum);
    float Share() const { return MAX_HEALTH > 0 ? currentHealth / MAX_HEALTH : 0; } // 0 to 1
    bool IsDead() const { return currentHealth <= 0; }
};

}
