#pragma once
#include "engine/ui/rect_area.h"

namespace turnsong {
using namespace engine;

// How an object appears: from a larger or smaller size, or from a side, for example.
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

// Animates a part of a screen whenever it is activated. At the end, it looks as defined in the scene.
class ShowAnimation : public Component {
public:
    // set in the template
    ShowAnimType showAnimType = ShowAnimType::ZOOM_OUT;
    float timeAnim = 0.5f;                   // seconds
    float delayTime = 0;                     // seconds before the animation
    float maxZoom = 5, minZoom = 0;          // scale while hidden, relative to the normal one
    float maxWidth = 3000, maxHeight = 3000; // distance from its place while hidden

    Vec2 DefaultPosition; // position while shown; a change takes effect with the next animation

    void PlayShow();
    void HideAnimation(); // the object stays active

protected:
    void Wake() override;
    void Enable() override { PlayShow(); }
    void Disable() override;

    // The x or y that the animation changes; null if the object has no RectArea, so it can't be animated.
    virtual float* Coordinate(float Vec2::* axis);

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

// For objects that aren't on a canvas.
class ShowAnimationTranform : public ShowAnimation {
    float* Coordinate(float Vec2::* axis) override;

    FIELDS(ShowAnimationTranform, ShowAnimation)
};

}
