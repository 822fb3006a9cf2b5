#pragma once
#include "engine/motion/animator.h"
#include "game/core/objects/do_trigger.h"

// Movements that scenes set off by their event lists.
namespace turnsong {

// Turns its object. The argument is "x,y,z:seconds:times", in degrees; -1 times is without an end.
class GameObjectAnimation : public Component {
public:
    Ref<DoTrigger> logicTrigger; // set off whenever a turn has ended

    void RotateObject(std::string angles);        // to these
    void RotateObjectByValue(std::string angles); // by these
    void SetLogicTrigger(Ref<DoTrigger> trigger) { logicTrigger = trigger; }

private:
    void Rotate(const std::string& angles, Vec3 from);

    FIELDS(GameObjectAnimation, Component, logicTrigger)
    OPERATIONS(RotateObject, RotateObjectByValue, SetLogicTrigger)
};

// Gives its object a beat: out to a size, and back.
class ImageScaleTick : public Component {
public:
    Vec2 scale{1, 1};
    float time = 0.5f; // seconds, of either half

    void Tick();

protected:
    void Wake() override { baseScale = object->scale; }

private:
    Vec2 baseScale;

    FIELDS(ImageScaleTick, Component, scale, time)
    OPERATIONS(Tick)
};

// Plays one of several clips of the animator beside it. Its states are named like the clips here.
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
