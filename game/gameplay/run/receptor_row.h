#pragma once
#include "game/core/objects/image_animate.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/tap_area_controller.h"
#include <array>

namespace turnsong {

// The row of receptors on a judgement line, which react when their lane is touched. A row with an animator plays its
// own animations. Without one, each receptor plays its pictures and is pushed in a little.
class ReceptorRow {
public:
    Ref<Object> area;
    bool isUpper = false; // the second row of a screen with two

    void Take(Object& area);                  // uses a row that was created from a template
    void MoveAttachments(Object& next) const; // moves the row's children that aren't receptors to `next`
    void Touch(int lane);
    void Miss(int lane);
    void StartHold(int lane);
    void EndHold(int lane);
    void Pulse(float seconds, int times); // `seconds` for each pulse
    void SetAlpha(float alpha);
    // Sets the lowest sorting order of each layer. Touch effects stay above their receptors.
    void MoveTo(int order1, int order2);
    void LayOut(const std::vector<Ref<Object>>& lanes); // aligns the receptors with these markers
    void ShowSecondLayer(bool isShown);
    void Tint(const std::vector<Color>& lanes);

    Ref<TapAreaController> controller; // null if the row has no animator; then its touchEffects react
    std::vector<Ref<ImageAnimate>> touchEffects;
    std::array<Ref<TouchEffect>, 4> loopTouchEffects; // the last splash of each lane, which also animates a hold

private:
    void Push(int lane, float height, bool comesBack);
    ImageAnimate* Receptor(int lane) const;

    std::vector<int> orders; // sorting orders of touchEffects while no note is held
};

}
