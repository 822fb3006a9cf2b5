#include "game/gameplay/music/animation_tick.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/animator.h"
#include "engine/store/settings.h"

namespace turnsong {

void AnimationTrigger::Trigger() {
    const bool isFlash = triggerName.find("flash") != std::string::npos;
    if (isFlash && The<Settings>().GetInt("IsFlashLightEnable", 1) <= 0) return;
    for (const auto& animator : animators)
        if (animator && animator->HasTrigger(triggerName)) animator->SetTrigger(triggerName);
}

REGISTER(AnimationTrigger)
REGISTER(AnimationTick)

}
