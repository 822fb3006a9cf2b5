#pragma once
#include "engine/motion/animator.h"
#include "game/core/objects/do_trigger.h"

// Animations that scenes start from their event lists.
namespace turnsong {

// Rotates its object. The functions take "x,y,z:seconds:times", with angles in degrees; -1 times means forever.
class GameObjectAnimation : public Component {
public:
    Ref<DoTrigger> logicTrigger; // fired at the end of each rotation

    void RotateObject(std::string angles);        // rotates to these angles in the world
    void RotateObjectByValue(std::string angles); // rotates by these angles
    void SetLogicTrigger(Ref<DoTrigger> trigger) { logicTrigger = trigger; }

private:
    void Rotate(const std::string& angles, Vec3 from);

    FIELDS(GameObjectAnimation, Component, logicTrigger)
    OPERATIONS(RotateObject, RotateObjectByValue, SetLogicTrigger)
};

// Pulses its object: scales it to a size, and back.
class ImageScaleTick : public Component {
public:
    Vec2 scale{1, 1};
    float time = 0.5f; // seconds for each half

    void Tick();

protected:
    void Wake() override { baseScale = object->scale; }

private:
    Vec2 baseScale;

    FIELDS(ImageScaleTick, Component, scale, time)
    OPERATIONS(Tick)
};

// Plays one of several clips of the Animator on the same object. The Animator's states have the clips' names.
class ClipChooser : public Component {
public:
    std::vector<std::string> animationClips;

    void PlayRandomAnimation();
    void PlayAnimation(std::string clip);

private:
    FIELDS(ClipChooser, Component, animationClips)
    OPERATIONS(PlayRandomAnimation, PlayAnimation)
};

}
