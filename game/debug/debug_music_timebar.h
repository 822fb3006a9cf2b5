#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A slider with which testers jump to any time of the current song. The texts change while the handle moves; the song
// jumps when the handle is released.
class DebugMusicTimebar : public Slider {
public:
    Ref<Label> txtTime;     // seconds from the song's start
    Ref<Label> txtTimeLeft; // minutes and seconds: "01:21"

    void OnRelease(const Touch&, bool isInside) override;

protected:
    void Enable() override;
    void Start() override;

private:
    void ShowTimes();

    float lastSliderValue = 0; // the value when the slider was shown or last released; the song jumps if it differs

    FIELDS(DebugMusicTimebar, Slider, txtTime, txtTimeLeft)
};

}
