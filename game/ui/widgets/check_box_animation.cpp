#include "game/ui/widgets/check_box_animation.h"
#include "engine/base/clock.h"
#include "engine/base/register.h"
#include "engine/base/service.h"

namespace turnsong {

void CheckBoxAnimation::Init(bool isOn) {
    isEnable = isOn;
    Refresh(false);
}

void CheckBoxAnimation::Toggle() {
    isEnable = !isEnable;
    Refresh(The<Clock>().scale > 0); // not animated while a song is paused: the animation would never end
}

void CheckBoxAnimation::Refresh(bool isAnimated) {
    ImageAnimate& shown = isEnable ? *enable : *disable;
    ImageAnimate& hidden = isEnable ? *disable : *enable;
    hidden.object->SetActive(false);
    shown.object->SetActive(true);
    hidden.UpdateSprite(0);
    shown.Play();
    if (!isAnimated) shown.Stop();
}

REGISTER(CheckBoxAnimation)

}
