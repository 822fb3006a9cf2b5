#include "game/gameplay/stage/stage_view.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "game/core/game_config.h"

namespace turnsong {

constexpr float focusTime = 0.5f; // seconds for the view to move to another singer

void StageView::MoveBackground(Vec3 to, std::function<void()> onDone) {
    if (!background) return;
    The<Tweens>().Kill(background.Get());
    Tween move = Move(*background, to, focusTime);
    if (onDone) move.OnDone(background.Get(), std::move(onDone));
}

// ---- focus

void StageView::FocusCharacter(Character* character) {
    if (isFocusingObject || !background) return;
    focusTimer = 0;
    const Vec3 at = background->WorldPosition();
    if (!character || isFocusLocked) return MoveBackground({0, at.y, at.z});

    focusedCharacter = character;
    if (Object* point = character->GetFocusTransform()) {
        const Vec3 to = point->WorldPosition();
        return MoveBackground({at.x - to.x, to.y == 0 ? 0 : at.y - to.y, 0});
    }
    MoveBackground({at.x - FocusX(*character), 0, 0});
}

// The distance from the singer is scaled like the stage, which is larger on a tall screen, and smaller on a wide one.
float StageView::FocusX(const Character& character) const {
    const Character* me = mapData->myPlayer.Get();
    const Character* them = mapData->opPlayer.Get();
    const Character* other = &character == me ? them : &character == them ? me : nullptr;
    const bool isOnTheRight = other && character.GetCenterPosition().x > other->GetCenterPosition().x;
    const float aside = character.offsetShowCam * background->scale.x;
    return character.GetCenterPosition().x + (isOnTheRight ? -aside : aside);
}

void StageView::SwingFocus(float seconds) {
    focusTimer += seconds;
    if (focusTimer <= focusInterval || !mapData) return;
    const bool isOnMe = focusedCharacter && focusedCharacter == mapData->myPlayer;
    FocusCharacter((isOnMe ? mapData->opPlayer : mapData->myPlayer).Get());
}

void StageView::CheckFocusCharacterChange(const BoxBaseData& note, bool isOpponent) {
    const auto singers = mapData->GetSingers(note, isOpponent);
    if (singers.empty()) return;
    const float now = float(The<Clock>().game);
    if (!mapData->IsOfCompanion(note)) {
        const auto& theirs = mapData->opPlayers;
        isFocusOnOpponent = focusedCharacter && (focusedCharacter == mapData->opPlayer ||
                                                 std::ranges::find(theirs, focusedCharacter) != theirs.end());
        const bool isRightOne = !focusedCharacter || focusedCharacter->tag == singers[0]->tag;
        if (isRightOne && isFocusOnOpponent == isOpponent) return;
        if (now - lastFocusChangeTime <= GameConfig::MIN_TIME_CHANGE_FOCUS) return;
    }
    FocusCharacter(singers[0].Get());
    lastFocusChangeTime = now;
    isFocusOnOpponent = isOpponent;
}

void StageView::LockFocusCharacter() {
    isFocusLocked = true;
    FocusCharacter(nullptr);
}

void StageView::FocusObject(Object* object) {
    if (!object || !background) return;
    focusObject = object;
    isFocusingObject = true;
    isFocusObjectReached = false;
    focusObjectElapsed = 0;
    const Vec3 at = background->WorldPosition(), to = object->WorldPosition();
    MoveBackground({at.x - to.x, at.y - to.y, 0}, [this] {
        isFocusObjectReached = true;
        focusBackgroundAnchor = background->WorldPosition();
        if (focusObject) focusObjectStart = focusObject->position;
    });
}

void StageView::FollowFocusObject(float seconds) {
    if (!isFocusingObject || !isFocusObjectReached) return;
    const bool isOver = focusObjectDuration >= 0 && focusObjectElapsed >= focusObjectDuration;
    if (focusObject && !isOver) {
        focusObjectElapsed += seconds;
        const Vec3 moved = focusObject->position - focusObjectStart;
        background->SetWorldPosition(focusBackgroundAnchor - moved * background->scale.x);
        return;
    }
    isFocusingObject = isFocusObjectReached = false;
    focusObjectDuration = -1;
    MoveBackground({});
}

// ---- zooms

static void TweenSize(Camera& camera, float size, float seconds, std::function<void()> onDone = nullptr) {
    The<Tweens>().Kill(&camera);
    if (size <= 0) return;
    Tween zoom = ChangeTo(&camera, camera.size, size, seconds);
    if (onDone) zoom.OnDone(&camera, std::move(onDone));
}

void StageView::SetCameraZoom(float zoom, float seconds) {
    if (mapCamera && zoom != 0) TweenSize(*mapCamera, mapCameraSize / zoom, seconds);
}

void StageView::AddCameraZoom(float zoom, float seconds, float secondsBack) {
    if (!mapCamera) return;
    TweenSize(*mapCamera, mapCameraSize * (1 - zoom), seconds,
              [this, secondsBack] { ChangeTo(mapCamera.Get(), mapCamera->size, mapCameraSize, secondsBack); });
}

void StageView::SetMapZoom(float zoom, float seconds) {
    if (!mapData) return;
    const float factor = 1 + zoom;
    const float scale = factor >= 0 ? factor * mapBaseScale : mapBaseScale / -factor;
    The<Tweens>().Kill(mapData.Get());
    ScaleTo(*mapData->object, {scale, scale, scale}, seconds).SetId(mapData.Get());
}

void StageView::SetMainCamZoom46(float size, float seconds) {
    if (mainCamera) TweenSize(*mainCamera, size, seconds);
}

// ---- shakes

void StageView::ScreenShake(const std::string& stage, const std::string& camera, bool position, bool rotation,
                            bool scale) {
    if (mapData) Shake(*mapData->object, 0, stage, position, rotation, scale);
    if (mainCamera) Shake(*mainCamera->object, 1, camera, position, rotation, scale);
}

void StageView::Shake(Object& target, int place, const std::string& text, bool position, bool rotation, bool scale) {
    const auto parts = Split(text, ",");
    const auto number = [&](std::size_t i) { return i < parts.size() ? float(ReadNumber(parts[i]).value_or(0)) : 0; };
    const float seconds = number(0), strength = number(1);
    if (seconds <= 0 || strength == 0) return;

    // Completes a shake that is still running, so that the target returns to its place first.
    auto& [moving, turning, growing] = shakes[place];
    if (position) {
        moving.Kill(true);
        moving = ShakePosition(target, seconds, {strength, strength, 0});
        moving.OnDone(&target, [&target, back = target.position] { target.position = back; });
    }
    if (rotation) {
        turning.Kill(true);
        turning = ShakeRotation(target, seconds, {0, 0, strength * 90});
        turning.OnDone(&target, [&target, back = target.rotation] { target.rotation = back; });
    }
    if (scale) {
        growing.Kill(true);
        growing = ShakeScale(target, seconds, {strength, strength, 0});
        growing.OnDone(&target, [&target, back = target.scale] { target.scale = back; });
    }
}

}
