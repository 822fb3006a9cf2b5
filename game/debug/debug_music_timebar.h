#pragma once
#include "game/gameplay/run/music_time_bar.h"

namespace turnsong {

// A time bar with which testers jump to any time of the current song. The texts change while the slider's handle moves;
// the song jumps when the handle is released. `txtTime` shows seconds from the song's start.
class DebugMusicTimebar : public MusicTimeBar {
protected:
    void Enable() override;
    void Start() override;
    void Step() override;

private:
    void ShowTimes();
    void Release();

    float lastSliderValue = 0; // the value when the bar was shown or last released; the song jumps if it differs

    FIELDS(DebugMusicTimebar, MusicTimeBar)
};

}
