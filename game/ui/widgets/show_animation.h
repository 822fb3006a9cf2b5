#pragma once
#include "engine/ui/rect_area.h"

namespace turnsong {
using namespace engine;

// How an object comes in: from a larger or smaller size, or from a side.
enum class ShowAnimType {
    ZOOM_IN,
    ZOOM_OUT,
    SHAKE,
    MOVE_FROM_BOTTOM,
    MOVE_FROM_TOP,
    MOVE_FROM_LEFT,
    MOVE_FROM_RIGHT,
    FADE
};
NAMED_VALUES(ShowAnimType, ZOOM_IN, ZOOM_OUT, SHAKE, MOVE_FROM_BOTTOM, MOVE_FROM_TOP, MOVE_FROM_LEFT, MOVE_FROM_RIGHT,
             FADE)

// Brings a part of a screen in whenever it is switched on. It is shown as it was when it woke.
class ShowAnimation : public Component {
public:
    // set in the scene
    ShowAnimType showAnimType = ShowAnimType::ZOOM_OUT;
    float timeAnim = 0.5f;                   // seconds
    float delayTime = 0;                     // seconds before it comes in
    float maxZoom = 5, minZoom = 0;          // of its size, when hidden
    float maxWidth = 3000, maxHeight = 3000; // how far off it is when hidden

    Vec2 DefaultPosition; // where it is shown; a new place counts from the next time on

    void PlayShow();
    void HideAnimation(); // leaves it switched on

protected:
    void Wake() override;
    void Enable() override { PlayShow(); }
    void Disable() override;

    virtual float* Coordinate(float Vec2::* axis); // of its place; none: it stays as it is

private:
    struct Hidden {
        float zoom = 1;
        Vec2 offset;
    };
    Hidden GetHidden() const;
    void ChangeLook(bool isShown, float seconds, float delay);

    Vec3 baseScale;

    FIELDS(ShowAnimation, Component, showAnimType, timeAnim, delayTime, maxZoom, minZoom, maxWidth, maxHeight)
    OPERATIONS(PlayShow, HideAnimation)
};

// For what lies on no canvas.
class ShowAnimationTranform : public ShowAnimation {
    float* Coordinate(float Vec2::* axis) override;

    FIELDS(ShowAnimationTranform, ShowAnimation)
};

}
