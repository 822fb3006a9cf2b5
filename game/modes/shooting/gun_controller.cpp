#include "game/modes/shooting/gun_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"
#include "engine/store/resources.h"
#include "game/core/player_data_store.h"
#include "game/core/player_switches.h"
#include <numbers>

namespace turnsong {

constexpr float dragShare = 2;               // a drag across the screen moves the reticle by this many times its range
constexpr float leanOverWay = 86;            // degrees that the body turns while the reticle crosses its range
constexpr float minLean = -63, maxLean = 23; // degrees
constexpr float shotScale = 1.6f;            // scale of the reticle at a shot
constexpr float shotKick = -5;               // degrees that a shot tilts the body
constexpr float growTime = 0.05f, kickTime = 0.1f; // seconds for the reticle to grow, and for the body to tilt

// ---- aiming

const Touch* GunController::SteeringTouch() {
    const Touch* steering = nullptr;
    for (const Touch& touch : The<Input>().touches) {
        const bool isNewerKey = touch.IsOfLaneKey() && !touch.IsOver();
        if (!touch.IsTaken() && (!steering || steering->IsOver() || isNewerKey)) steering = &touch;
    }
    return steering;
}

void GunController::Start() { PutSightAt(startSightX); }

// When a finger starts to drag, the reticle stays where it is until the finger moves.
void GunController::Step() {
    const Touch* touch = SteeringTouch();
    if (!touch || touch->IsOver() || touch->IsOfLaneKey()) {
        finger = -1;
        return;
    }
    if (std::exchange(finger, touch->finger) != touch->finger || touch->phase == TouchPhase::Began) {
        pressScreenX = touch->place.x;
        pressSightX = gunSightTrans->position.x;
    }
    DragSight(touch->place.x - pressScreenX);
}

void GunController::SetGunPosXConfig(float min, float max) {
    minSightX = min;
    maxSightX = max;
    PutSightAt(gunSightTrans->position.x);
}

void GunController::SetBodySize(float size) {
    gunTrans->position = gunLocalPosition * size;
    gunTrans->scale = {size, size, size};
}

void GunController::DragSight(float pixels) {
    PutSightAt(pressSightX + pixels / float(The<Renderer>().Width()) * (maxSightX - minSightX) * dragShare);
}

void GunController::PutSightAt(float x) {
    gunSightTrans->position.x = std::clamp(x, minSightX, maxSightX);
    PlaceBody();
}

void GunController::PlaceBody() {
    const float lean = gunSightTrans->position.x * leanOverWay / (maxSightX - minSightX);
    gunTrans->rotation = {gunRestRotation.x + kick, std::clamp(gunRestRotation.y + lean, minLean, maxLean),
                          gunRestRotation.z};
}

// ---- shots

void GunController::PlayShot(bool isLoop) {
    StopShotEffLoop();
    SparkAndSound();
    isLooping = isLoop;
    Sequence cycle;
    cycle.Append(ScaleTo(*gunSightTrans, {shotScale, shotScale, shotScale}, growTime));
    cycle.Insert(0, Animate(this, kickTime, [this](float t) {
                     kick = shotKick * std::sin(t * std::numbers::pi_v<float>);
                     PlaceBody();
                 }));
    cycle.Append(ScaleTo(*gunSightTrans, {1, 1, 1}, growTime));
    if (isLoop) cycle.AppendCall(this, [this] { SparkAndSound(); }).SetLoops(-1);
    shot = cycle;
}

void GunController::SparkAndSound() {
    gunShotEff->Play();
    if (!PlayerSwitches::IsGunSFXOn()) return;
    audioSource->SetTime(0);
    audioSource->Play();
}

void GunController::StopShotEffLoop() {
    shot.Kill();
    isLooping = false;
    gunSightTrans->scale = {1, 1, 1};
    kick = 0;
    PlaceBody();
}

REGISTER(GunController)

// ---- all slingshots

const Template& GunsConfig::Chosen() {
    std::erase(listGuns, nullptr); // missing ones have already been logged
    if (listGuns.empty()) throw std::runtime_error("there are no slingshots");
    const std::string id = PlayerDataStore::GetCurrentGunId();
    const auto found = std::ranges::find(listGuns, id, [](const auto& gun) -> const std::string& {
        return gun->object->template Need<GunController>().gunID;
    });
    if (found != listGuns.end()) return **found;
    LogError("There is no slingshot {}", id);
    return *listGuns.front();
}

REGISTER(GunsConfig)
STAND_IN(GunsConfig, std::make_shared<GunsConfig>)

}
