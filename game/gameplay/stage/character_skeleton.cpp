#include "game/gameplay/stage/character_skeleton.h"
#include "engine/base/log.h"
#include "engine/base/register.h"

namespace turnsong {

void CharacterSkeleton::Sing(int direction) {
    if (IsPlayingSpecialAnim()) return;
    LogInfo("Call Sing :: {}", direction);
    const bool isKnown = direction < 4 || HasTrigger("Sing" + std::to_string(GetAnimDirection(direction)));
    isKnown ? Character::Sing(direction) : Sing(direction % 4);
}

void CharacterSkeleton::MissNote(int direction) {
    if (IsPlayingSpecialAnim()) return;
    Character::MissNote(direction);
    SetAlpha(colorChangeWhenMiss.a);
}

// Character::Idle ignores beats while `curAnim` is the pose of a note. Here every beat should trigger "Idle", because
// the animator decides when to leave the pose. So `curAnim` is cleared.
void CharacterSkeleton::SetTrigger(const std::string& name) {
    Character::SetTrigger(name);
    curAnim.clear();
}

void CharacterSkeleton::GlideTo(const std::string& pose, float seconds) {
    if (auto* body = object->GetBelow<Skeleton>(true)) body->GlideTo(pose, seconds);
}

REGISTER(CharacterSkeleton)

}
