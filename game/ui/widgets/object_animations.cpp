#include "game/ui/widgets/object_animations.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/motion/tween.h"
#include "game/core/random_util.h"

namespace turnsong {

// Includes the rotation of all parents.
static Vec3 WorldRotation(const Object* object) {
    return object ? object->rotation + WorldRotation(object->parent) : Vec3();
}

void GameObjectAnimation::RotateObject(std::string angles) { Rotate(angles, Vec3() - WorldRotation(object->parent)); }
void GameObjectAnimation::RotateObjectByValue(std::string angles) { Rotate(angles, object->rotation); }

void GameObjectAnimation::Rotate(const std::string& text, Vec3 from) {
    const auto parts = Split(text, ":");
    std::vector<double> numbers; // three angles, seconds, times; further angles are ignored
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const std::size_t expected = i == 0 ? 3 : i + 3;
        for (std::string_view part : Split(parts[i], ","))
            if (const auto number = ReadNumber(part); number && numbers.size() < expected) numbers.push_back(*number);
        if (numbers.size() < expected) break;
    }
    if (numbers.size() < 5) return LogError("{} is no turn like \"0,0,90:0.5:1\"", text);

    The<Tweens>().Kill(object);
    const Vec3 to = from + Vec3(float(numbers[0]), float(numbers[1]), float(numbers[2]));
    Tween turn = RotateTo(*object, to, float(numbers[3])).OnDone(this, [this] {
        if (logicTrigger) logicTrigger->Trigger();
    });
    Sequence().Append(turn).SetLoops(int(numbers[4])).SetId(object);
}

void ImageScaleTick::Tick() {
    object->scale = {baseScale, 0};
    ScaleTo(*object, {scale, 0}, time).OnDone(this, [this] { ScaleTo(*object, {baseScale, 0}, time); });
}

void ClipChooser::PlayRandomAnimation() {
    if (!animationClips.empty()) PlayAnimation(RandomUtil::PickRandom(animationClips));
}

void ClipChooser::PlayAnimation(std::string clip) { object->Need<Animator>().Play(clip); }

REGISTER(GameObjectAnimation)
REGISTER(ImageScaleTick)
REGISTER(ClipChooser)

}
