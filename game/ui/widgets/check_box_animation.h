#pragma once
#include "game/core/objects/image_animate.h"

namespace turnsong {

// A box that is on or off, with an animation for either change. It only shows: its owner keeps the value, says it with
// Init, and calls Toggle when the player changes it.
class CheckBoxAnimation : public Component {
public:
    // set in the scene; each on an object of its own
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
