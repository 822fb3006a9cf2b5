#pragma once
#include "game/core/objects/do_trigger.h"
#include "game/gameplay/music/bpm_tick.h"

namespace engine {
class Animator;
}

namespace turnsong {

// Sets a trigger on a list of animators. Triggers with "flash" in their name do nothing if the player switched flashes
// off.
class AnimationTrigger : public DoTrigger {
public:
    // set in the scene
    std::vector<Ref<Animator>> animators;
    std::string triggerName;

    void Trigger() override;

    FIELDS(AnimationTrigger, DoTrigger, animators, triggerName)
};

// Sets the trigger on every beat.
class AnimationTick : public AnimationTrigger, public ITickListener {
public:
    void Tick(int) override { Trigger(); }

private:
    FIELDS(AnimationTick, AnimationTrigger)
};

}
