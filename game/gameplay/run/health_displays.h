#pragma once
#include "engine/motion/animator.h"
#include "game/core/objects/do_trigger.h"
#include "game/core/singleton.h"

namespace turnsong {

// Shows the player's health as a pose of an animation: the start of the animation stands for no health, and its end for
// full health.
class HealthBarAnimation : public Component {
public:
    // set in the template
    Ref<Animator> animator;
    std::string animationName;                            // a state of the animator
    bool runWhenIncrease = true, runWhenDescrease = true; // whether it follows rising health, and falling health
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

// A second health value in whole points, changed by the stage's animations. When it reaches 0, the run is lost, too.
class PlayerHealth2 : public TheOne<PlayerHealth2> {
public:
    // set in the template
    int maxHealth = 20, currentHealth = 20;
    // Each is fired at the start and after every change of the health, if the health is then within its range.
    std::vector<PlayerHealthChange> listHealthChangeTrigger;

    void Change(int delta); // ignored unless the song is playing
    void SetHP(int health); // ignored unless the song is playing
    void RecoverFull();

protected:
    void Start() override { FireHealthTriggers(); }

private:
    void FireHealthTriggers();

    FIELDS(PlayerHealth2, Component, maxHealth, currentHealth, listHealthChangeTrigger)
    OPERATIONS(Change, SetHP, RecoverFull)
};

}
