#pragma once
#include "game/core/objects/image_animate.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/tap_area_controller.h"
#include <array>

namespace turnsong {

// The receptors of a line: they answer when their lane is touched. A row with an animator plays its own answers;
// without one, each receptor's pictures play and it gives way a little.
class ReceptorRow {
public:
    Ref<Object> area;
    bool isUpper = false; // the second row of a screen with two

    void Take(Object& area);                  // a row that was made from a template
    void MoveAttachments(Object& next) const; // what hangs on the row and is no receptor
    void Touch(int lane);
    void Miss(int lane);
    void StartHold(int lane);
    void EndHold(int lane);
    void Pulse(float seconds, int times); // each time so long
    void SetAlpha(float alpha);
    void MoveTo(int order1, int order2);                // the lowest of each layer; answers stay over their receptors
    void LayOut(const std::vector<Ref<Object>>& lanes); // below these markers
    void ShowSecondLayer(bool isShown);
    void Tint(const std::vector<Color>& lanes);

    Ref<TapAreaController> controller; // none: the receptors below answer
    std::vector<Ref<ImageAnimate>> touchEffects;
    std::array<Ref<TouchEffect>, 4> loopTouchEffects; // the last splash of each lane: a hold goes on with it

private:
    void Push(int lane, float height, bool comesBack);
    ImageAnimate* Receptor(int lane) const;

    std::vector<int> orders; // of the receptors at rest
};

}
