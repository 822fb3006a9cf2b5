#include "game/ui/widgets/random_enable.h"
#include "engine/base/register.h"
#include "game/core/delayed_call.h"
#include "game/core/random_util.h"

namespace turnsong {

void RandomEnable::RandomEnableObject() {
    if (objects.empty()) return;
    const Ref<Object> pick = RandomUtil::PickRandom(objects);
    for (const auto& one : objects) one->SetActive(one == pick);
}

void RandomEnable::RandomEnableObjectDelay() {
    if (objects.empty()) return;
    const std::size_t pick = std::size_t(The<Random>().Range(0, int(objects.size())));
    for (std::size_t i = 0; i < objects.size(); ++i)
        if (i != pick) objects[i]->SetActive(false);
    const float delay = pick < timeDelays.size() ? timeDelays[pick] : 0;
    StartRoutine(DelayedCall::WaitThenInvoke(delay, [one = objects[pick]] { one->SetActive(true); }));
}

void RadomParticles::Wake() {
    if (!gos.empty()) RandomUtil::PickRandom(gos)->SetActive(true);
}

REGISTER(RandomEnable)
REGISTER(RadomParticles)

}
