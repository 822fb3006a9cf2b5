#pragma once
#include "engine/motion/animator.h"
#include "game/core/objects/do_trigger.h"
#include "game/core/singleton.h"

namespace turnsong {

// Poses an animation by the player's health: its begin is no health, its end all of it.
class HealthBarAnimation : public Component {
public:
    // set in the scene
    Ref<Animator> animator;
    std::string animationName;                            // a state of it
    bool runWhenIncrease = true, runWhenDescrease = true; // else it stays at the most, or the least, so far
    bool isReverse = false;

protected:
    void Step() override;

private:
    float lastValue = -1;

    FIELDS(HealthBarAnimation, Component, animator, animationName, runWhenIncrease, runWhenDescrease, isReverse)
};

struct PlayerHealthChange {
    int minHealth = 0, maxHealth = 0; // both included
    Ref<DoTrigger> animationTrigger;

    FIELDS(PlayerHealthChange, NoBase, minHealth, maxHealth, animationTrigger)
};

// A second health, in whole points, that a stage's animations change. At 0 the run is lost, too.
class PlayerHealth2 : public TheOne<PlayerHealth2> {
public:
    // set in the scene
    int maxHealth = 20, currentHealth = 20;
    std::vector<PlayerHealthChange> listHealthChangeTrigger; // at every change that ends within their range

    void Change(int delta); // both only while the song plays
    void SetHP(int health);
    void RecoverFull();

protected:
    void Start() override { FireHealthTriggers(); }

private:
    void FireHealthTriggers();

    FIELDS(PlayerHealth2, Component, maxHealth, currentHealth, listHealthChangeTrigger)
    OPERATIONS(Change, SetHP, RecoverFull)
};

}
