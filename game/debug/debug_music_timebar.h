#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Lets testers jump within the running song: a slider over all of it. The texts follow the handle; the song
// follows when it is let go.
class DebugMusicTimebar : public Slider {
public:
    Ref<Label> txtTime;     // seconds from the song's start
    Ref<Label> txtTimeLeft; // "01:21"

    void OnRelease(const Touch&, bool isInside) override;

protected:
    void Enable() override;
    void Start() override;

private:
    void ShowTimes();

    float lastSliderValue = 0; // where the song was last sent to

    FIELDS(DebugMusicTimebar, Slider, txtTime, txtTimeLeft)
};

}
