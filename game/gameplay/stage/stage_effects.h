#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Shakes a camera or another object, with decreasing strength until the time is over. Between shakes, it keeps the
// object in its place.
class CameraShake : public Component {
public:
    // set in the template
    Ref<Object> camTransform; // null for the main camera
    float shakeDuration = 0;  // seconds left
    float shakeAmount = 0.7f; // strength in units, for each second that is left
    float decreaseFactor = 1; // how fast shakeDuration runs out

    void Shake(float seconds) { shakeDuration = seconds; }

protected:
    void Enable() override;
    void Step() override;

private:
    Vec3 originalPos;

    FIELDS(CameraShake, Component, camTransform, shakeDuration, shakeAmount, decreaseFactor)
    OPERATIONS(Shake)
};

// Shakes its object from time to time.
class ShakeRandom : public Component {
public:
    // set in the template
    float minTime = 3, maxTime = 6; // seconds between two shakes; chosen once at random
    float timeShake = 1;            // duration of a shake in seconds
    Vec3 strengthRotate{0, 0, 70};  // degrees

protected:
    void Start() override;
    void Gone() override;

private:
    FIELDS(ShakeRandom, Component, minTime, maxTime, timeShake, strengthRotate)
};

// Gives a stage depth (parallax): when the whole stage moves, this component's object moves an additional share of the
// way. With a negative share it moves less, and looks far away. An object that isn't part of the stage moves only by
// this share.
class ParallaxBackground : public Component {
public:
    float parallaxEffectMultiplier = 0; // set in the stage's template; SetValue can change it

    void SetValue(float share) { parallaxEffectMultiplier = share; }

protected:
    void LateStep() override;

private:
    Ref<Object> background; // parent of the stage, which StageView moves
    Vec3 lastBackgroundPosition;

    FIELDS(ParallaxBackground, Component, parallaxEffectMultiplier)
    OPERATIONS(SetValue)
};

}
