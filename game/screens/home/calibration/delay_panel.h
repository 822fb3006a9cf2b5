#pragma once
#include "engine/sound/sound.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Reports taps on this area and presses of the lane keys, with the exact time at which the finger or key went down.
class TapPad : public TouchArea {
public:
    Signal<double> onTap; // with the seconds that have passed since the tap

    void OnPress(const Touch& touch) override { Tell(touch); }

protected:
    void Enable() override;
    void Step() override;
    void Disable() override;

private:
    void Tell(const Touch&) const;
    bool areKeysOwn = false; // true if this pad set up the lane keys, false if a paused song did

    FIELDS(TapPad, TouchArea)
};

// Base of the panels where players measure how late they hear the game, on the audio output that is selected in the
// settings. Their animations follow the sound that they play, not the game clock, so they also run over a paused song.
class DelayPanel : public Component {
protected:
    void Enable() override; // pauses the menu's music
    void Disable() override;

    static float StoredDelay(); // milliseconds, within the limits of the setting
    static void StoreDelay(float milliseconds);

private:
    bool wasMusicPlaying = false;

    FIELDS(DelayPanel, Component)
};

}
