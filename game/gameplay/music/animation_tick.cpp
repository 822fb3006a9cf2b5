#include "game/gameplay/music/animation_tick.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "game/core/player_switches.h"

namespace turnsong {

void AnimationTrigger::Trigger() {
    const bool isFlash = triggerName.find("flash") != std::string::npos;
    if (isFlash && !PlayerSwitches::isFlashLightEnable()) return;
    for (const auto& animator : animators)
        if (animator && animator->HasTrigger(triggerName)) animator->SetTrigger(triggerName);
}

REGISTER(AnimationTrigger)
REGISTER(AnimationTick)

}
