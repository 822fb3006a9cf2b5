#pragma once
#include "game/core/objects/do_trigger.h"
#include "game/gameplay/music/bpm_tick.h"

namespace engine {
class Animator;
}

namespace turnsong {

// Sets a trigger of animators. Those named after a flash stay out when the player wants no flashes.
class AnimationTrigger : public DoTrigger {
public:
    // set in the scene
    std::vector<Ref<Animator>> animators;
    std::string triggerName;

    void Trigger() override;

    FIELDS(AnimationTrigger, DoTrigger, animators, triggerName)
};

// Does so on every beat.
class AnimationTick : public AnimationTrigger, public ITickListener {
public:
    void Tick(int) override { Trigger(); }

private:
    FIELDS(AnimationTick, AnimationTrigger)
};

}
