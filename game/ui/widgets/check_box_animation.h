#pragma once
#include "game/core/objects/image_animate.h"

namespace turnsong {

// A check box with an animation for each change. It only displays a value: its owner stores the value, sets it with
// Init, and calls Toggle when the player changes it.
class CheckBoxAnimation : public Component {
public:
    // set in the template; each on an object of its own
    Ref<ImageAnimate> enable, disable;
    bool isEnable = true;

    void Init(bool isOn);
    void Toggle();

private:
    void Refresh(bool isAnimated);

    FIELDS(CheckBoxAnimation, Component, enable, disable, isEnable)
    OPERATIONS(Init, Toggle)
};

}
