#include "game/gameplay/stage/stage_effects.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/draw/camera.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

constexpr float swingShare = 0.3f; // share of the way to a shake's next point that the camera moves in each frame
constexpr int maxShakes = 1000;

// ---- the camera

void CameraShake::Enable() {
    if (!camTransform) {
        LogWarning("[CameraShake] camTransform no assigned! Will be taken the MainCamera's transform.");
        if (const Camera* main = Camera::Main()) camTransform = main->object;
    }
    if (camTransform) originalPos = camTransform->position;
}

static Vec3 PointInUnitSphere() {
    Random& random = The<Random>();
    while (true) {
        const Vec3 point{random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f)};
        if (point.Length() <= 1) return point;
    }
}

void CameraShake::Step() {
    if (!camTransform) return;
    if (shakeDuration <= 0) {
        camTransform->position = originalPos;
        return;
    }
    const Vec3 next = originalPos + PointInUnitSphere() * shakeAmount * shakeDuration;
    camTransform->position = Lerp(camTransform->position, next, swingShare);
    shakeDuration -= float(object->game->clock.delta) * decreaseFactor;
}

// ---- random shakes

void ShakeRandom::Start() {
    Sequence sequence;
    sequence.AppendInterval(The<Random>().Range(minTime, maxTime));
    sequence.Append(ShakeRotation(*object, timeShake, strengthRotate));
    sequence.SetLoops(maxShakes).SetId(this);
}

void ShakeRandom::Gone() { The<Tweens>().Kill(this); }

// ---- depth

void ParallaxBackground::LateStep() {
    if (!background) {
        const MapData* stage = object->GetAbove<MapData>();
        if (!stage) stage = The<Game>().Find<MapData>();
        if (!stage) return;
        background = stage->object->parent;
        lastBackgroundPosition = background->WorldPosition();
    }
    const Vec3 place = background->WorldPosition();
    const Vec3 way = (place - lastBackgroundPosition) * parallaxEffectMultiplier;
    lastBackgroundPosition = place;
    object->SetWorldPosition(object->WorldPosition() + Vec3(way.x, way.y));
}

REGISTER(CameraShake)
REGISTER(ShakeRandom)
REGISTER(ParallaxBackground)

}
