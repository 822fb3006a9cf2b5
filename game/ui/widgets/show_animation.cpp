#include "game/ui/widgets/show_animation.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"

namespace turnsong {

constexpr Vec3 shakeStrength{10, 10, 10}; // degrees
constexpr int shakeVibrato = 10;
constexpr float shakeRandomness = 45;

void ShowAnimation::Wake() {
    baseScale = object->scale;
    if (!Coordinate(&Vec2::x)) return;
    DefaultPosition = {*Coordinate(&Vec2::x), *Coordinate(&Vec2::y)};
    Disable();
}

ShowAnimation::Hidden ShowAnimation::GetHidden() const {
    switch (showAnimType) {
    case ShowAnimType::ZOOM_IN: return {.zoom = maxZoom};
    case ShowAnimType::ZOOM_OUT: return {.zoom = minZoom};
    case ShowAnimType::MOVE_FROM_BOTTOM: return {.offset = {0, -maxHeight}};
    case ShowAnimType::MOVE_FROM_TOP: return {.offset = {0, maxHeight}};
    case ShowAnimType::MOVE_FROM_LEFT: return {.offset = {-maxWidth, 0}};
    case ShowAnimType::MOVE_FROM_RIGHT: return {.offset = {maxWidth, 0}};
    default: return {};
    }
}

void ShowAnimation::PlayShow() {
    if (!Coordinate(&Vec2::x)) return;
    if (showAnimType == ShowAnimType::SHAKE) {
        ShakeRotation(*object, timeAnim, shakeStrength, shakeVibrato, shakeRandomness).SetDelay(delayTime);
    } else ChangeLook(true, timeAnim, delayTime);
}

void ShowAnimation::HideAnimation() {
    if (Coordinate(&Vec2::x)) ChangeLook(false, timeAnim, 0);
}

// Prepares the next animation. An image that was faded out becomes visible again.
void ShowAnimation::Disable() {
    if (!Coordinate(&Vec2::x)) return;
    const Hidden hidden = GetHidden();
    if (hidden.zoom != 1) object->scale = baseScale * hidden.zoom;
    for (float Vec2::* axis : {&Vec2::x, &Vec2::y}) {
        if (hidden.offset.*axis != 0) *Coordinate(axis) = DefaultPosition.*axis + hidden.offset.*axis;
    }
    if (showAnimType != ShowAnimType::FADE) return;
    if (auto image = object->Get<Image>()) image->color.a = 1;
}

void ShowAnimation::ChangeLook(bool isShown, float seconds, float delay) {
    const Hidden hidden = GetHidden();
    if (hidden.zoom != 1) ScaleTo(*object, isShown ? baseScale : baseScale * hidden.zoom, seconds).SetDelay(delay);
    for (float Vec2::* axis : {&Vec2::x, &Vec2::y}) {
        if (hidden.offset.*axis == 0) continue;
        const float to = DefaultPosition.*axis + (isShown ? 0 : hidden.offset.*axis);
        ChangeTo(object, *Coordinate(axis), to, seconds).SetDelay(delay);
    }
    if (showAnimType != ShowAnimType::FADE) return;
    if (auto image = object->Get<Image>()) FadeTo(*image, isShown ? 1 : 0, seconds).SetDelay(delay);
}

float* ShowAnimation::Coordinate(float Vec2::* axis) {
    auto uiRect = object->Get<RectArea>();
    return uiRect ? &(uiRect->anchoredPosition.*axis) : nullptr;
}

float* ShowAnimationTranform::Coordinate(float Vec2::* axis) {
    return axis == &Vec2::x ? &object->position.x : &object->position.y;
}

REGISTER(ShowAnimation)
REGISTER(ShowAnimationTranform)

}
