#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows how much of the song has been played, and how much time is left.
class MusicTimeBar : public Component {
public:
    // set in the template
    Ref<Slider> sliderTime;
    Ref<Label> txtTimeLeft; // "01:30"
    Ref<Label> txtTime;     // for testers: seconds played
    Ref<Button> buttonSkipTime;
    float timeSkip = 10; // seconds

    void OnBtnSkipTimeClick();

protected:
    void Start() override;
    void Step() override;

private:
    FIELDS(MusicTimeBar, Component, sliderTime, txtTimeLeft, txtTime, buttonSkipTime, timeSkip)
    OPERATIONS(OnBtnSkipTimeClick)
};

}
