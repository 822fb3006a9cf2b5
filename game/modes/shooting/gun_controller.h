#pragma once
#include "engine/draw/particles.h"
#include "engine/input/input.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"
#include "engine/sound/sound.h"

namespace turnsong {
using namespace engine;

// A slingshot below the lanes. A finger anywhere on the screen moves its aiming reticle (the "sight") sideways, and the
// body turns with it. ShottingGameController decides what is hit.
class GunController : public Component {
public:
    // ---- set in the template
    std::string gunID;
    Ref<Object> gunSightTrans; // the reticle, which moves along x
    Ref<Object> gunTrans;      // the body, which turns about y
    Ref<Particles> gunShotEff;
    Ref<SoundSource> audioSource;
    float startSightX = 0;
    Vec3 gunLocalPosition{0.5f, -1.15f, -8};
    Vec3 gunRestRotation{-13, -20, 0}; // while the reticle is in the middle

    // Returns the touch that aims: the lane key that was pressed last (keys count as touches), otherwise the first
    // finger that isn't on a button. Null if there is none.
    static const Touch* SteeringTouch();

    void SetGunPosXConfig(float min, float max); // sets the range of the reticle
    void SetBodySize(float size);                // a smaller body is also nearer to the reticle
    void PutSightAt(float x);
    void DragSight(float pixels); // pixels that the finger has moved since it came down

    void PlayShotEff() { PlayShot(false); }
    void PlayShotEffLoop() { PlayShot(true); } // continuous fire, until the next shot or StopShotEffLoop
    void StopShotEffLoop();
    bool IsShootingOn() const { return isLooping; }

protected:
    void Start() override;
    void Step() override;
    int StepOrder() const override { return -1; } // aims before the game decides what is hit

private:
    void PlayShot(bool isLoop);
    void SparkAndSound();
    void PlaceBody();

    float minSightX = -3, maxSightX = 3;
    int finger = -1; // the finger that drags the reticle; -1 for none
    float pressScreenX = 0, pressSightX = 0;
    float kick = 0; // degrees that a shot tilts the body
    Tween shot;
    bool isLooping = false;

    FIELDS(GunController, Component, gunID, gunSightTrans, gunTrans, gunShotEff, audioSource, startSightX,
           gunLocalPosition, gunRestRotation)
};

// All slingshots, in the order in which they are shown.
class GunsConfig : public Asset {
public:
    std::vector<TemplateWith<"GunController">> listGuns;

    const Template& Chosen(); // the player's choice, or the first one if that doesn't exist

    FIELDS(GunsConfig, Asset, listGuns)
};

}
