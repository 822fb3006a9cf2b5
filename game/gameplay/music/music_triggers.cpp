#include "game/gameplay/music/music_triggers.h"
#include "engine/base/clock.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "game/core/random_util.h"

namespace turnsong {

void TimeMusicTrigger::Enable() {
    if (TimeMusicTriggerManager::instance) TimeMusicTriggerManager::instance->AddObject(this);
    if (timeLevelLoadTriggerManager) timeLevelLoadTriggerManager->AddObject(this);
}

void TimeMusicTrigger::Disable() {
    if (TimeMusicTriggerManager::instance) TimeMusicTriggerManager::instance->RemoveObject(this);
    if (timeLevelLoadTriggerManager) timeLevelLoadTriggerManager->RemoveObject(this);
}

void TimeMusicTrigger::CheckAndTrigger(float time) {
    if (time <= timeTrigger || isTriggered) return;
    isTriggered = true;
    Fire();
}

void TimeMusicTrigger::DebugCheckAndTrigger(float time) {
    CheckAndTrigger(time);
    if (time < timeTrigger) isTriggered = false;
}

void TimeMusicTrigger::SkipAll(float time) {
    if (time > timeTrigger) isTriggered = true;
}

void TimeMusicTrigger::Fire() {
    std::vector<Ref<DoTrigger>> chosen = listTrigger;
    if (numTriggerRandom > 0) {
        RandomUtil::Shuffle(chosen);
        numTriggerRandom = std::min(numTriggerRandom, int(chosen.size()));
        chosen.resize(numTriggerRandom);
    }
    for (const auto& trigger : chosen)
        if (trigger) trigger->Trigger();
}

void TimeTriggerManager::Update(float time) {
    // A trigger may enable or disable others, so the list can change during the loop.
    const std::size_t count = objects.size();
    for (std::size_t i = 0; i < std::min(count, objects.size()); ++i)
        if (objects[i]) objects[i]->CheckAndTrigger(time);
}

void TimeLevelLoadTriggerManager::Wake() {
    if (ins) return Destroy();
    TheOne::Wake();
}

void TimeLevelLoadTriggerManager::Step() {
    const Clock& clock = The<Clock>();
    Update(float(clock.game - clock.sceneStart));
}

REGISTER(TimeMusicTrigger)
REGISTER(TimeMusicTriggerManager)
REGISTER(TimeLevelLoadTriggerManager)

}
