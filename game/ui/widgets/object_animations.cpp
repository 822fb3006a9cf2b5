#include "game/ui/widgets/object_animations.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/motion/tween.h"
#include "game/core/random_util.h"

namespace turnsong {

// Of all above it too.
static Vec3 WorldRotation(const Object* object) {
    return object ? object->rotation + WorldRotation(object->parent) : Vec3();
}

void GameObjectAnimation::RotateObject(std::string angles) { Rotate(angles, Vec3() - WorldRotation(object->parent)); }
void GameObjectAnimation::RotateObjectByValue(std::string angles) { Rotate(angles, object->rotation); }

void GameObjectAnimation::Rotate(const std::string& text, Vec3 from) {
    std::vector<double> numbers;
    const std::string list = Replace(text, ":", ",");
    for (std::string_view part : Split(list, ","))
        if (const auto number = ReadNumber(part)) numbers.push_back(*number);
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

void ClipChooser::PlayAnimation(std::string clip) { object->Get<Animator>()->Play(clip); }

REGISTER(GameObjectAnimation)
REGISTER(ImageScaleTick)
REGISTER(ClipChooser)

}
