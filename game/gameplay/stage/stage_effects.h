#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Shakes a camera, less and less until the time is over. In between it holds the camera in its place.
class CameraShake : public Component {
public:
    // set in the scene
    Ref<Object> camTransform; // none: the main camera
    float shakeDuration = 0;  // seconds left
    float shakeAmount = 0.7f; // units for each second that is left
    float decreaseFactor = 1; // how fast the time passes

    void Shake(float seconds) { shakeDuration = seconds; }

protected:
    void Enable() override;
    void Step() override;

private:
    Vec3 originalPos;

    FIELDS(CameraShake, Component, camTransform, shakeDuration, shakeAmount, decreaseFactor)
    OPERATIONS(Shake)
};

// Lets its object tremble now and then.
class ShakeRandom : public Component {
public:
    // set in the scene
    float minTime = 3, maxTime = 6; // seconds between two shakes; drawn once
    float timeShake = 1;            // seconds of one
    Vec3 strengthRotate{0, 0, 70};  // degrees

protected:
    void Start() override;
    void Gone() override;

private:
    FIELDS(ShakeRandom, Component, minTime, maxTime, timeShake, strengthRotate)
};

// Gives a stage depth: its object goes a share of the way that the whole stage moves, besides.
class ParallaxBackground : public Component {
public:
    float parallaxEffectMultiplier = 0; // set in the scene

    void SetValue(float share) { parallaxEffectMultiplier = share; }

protected:
    void LateStep() override;

private:
    bool isFollowing = false;
    Vec3 lastBackgroundPosition;

    FIELDS(ParallaxBackground, Component, parallaxEffectMultiplier)
    OPERATIONS(SetValue)
};

}
