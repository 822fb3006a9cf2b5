#pragma once
#include "engine/draw/particles.h"
#include "engine/input/input.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"
#include "engine/sound/sound.h"

namespace turnsong {
using namespace engine;

// A slingshot below the lanes. A finger anywhere on the screen drags its sight from side to side, and the body leans
// after it. What is shot is the game's business.
class GunController : public Component {
public:
    // ---- set in the template
    std::string gunID;
    Ref<Object> gunSightTrans; // steered along its x
    Ref<Object> gunTrans;      // the body, which turns about its y
    Ref<Particles> gunShotEff;
    Ref<SoundSource> audioSource;
    float startSightX = 0;
    Vec3 gunLocalPosition{0.5f, -1.15f, -8};
    Vec3 gunRestRotation{-13, -20, 0}; // with the sight in the middle

    // The touch that means the slingshot: the newest lane key, else the first finger that no button took.
    static const Touch* SteeringTouch();

    void SetGunPosXConfig(float min, float max); // how far the sight goes
    void SetBodySize(float size);                // the smaller, the nearer it is to the sight
    void PutSightAt(float x);
    void DragSight(float pixels); // since the finger came down

    void PlayShotEff() { PlayShot(false); }
    void PlayShotEffLoop() { PlayShot(true); } // until the next shot, or
    void StopShotEffLoop();
    bool IsShootingOn() const { return isLooping; }

protected:
    void Start() override;
    void Step() override;
    int StepPlace() const override { return -1; } // the game then shoots at what is seen in the sight

private:
    void PlayShot(bool isLoop);
    void SparkAndSound();
    void PlaceBody();

    float minSightX = -3, maxSightX = 3;
    int finger = -1; // that drags it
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

    const Template& Chosen(); // by the player; the first one if nobody knows his

    FIELDS(GunsConfig, Asset, listGuns)
};

}
