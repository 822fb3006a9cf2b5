#pragma once
#include "engine/sound/sound.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Hears in time: a finger on it, or a lane key anywhere, counts as it goes down.
class TapPad : public TouchArea {
public:
    Signal<double> onTap; // with the seconds since it came

    void OnPress(const Touch& touch) override { Tell(touch); }

protected:
    void Enable() override;
    void Step() override;
    void Disable() override;

private:
    void Tell(const Touch&) const;
    bool areKeysOwn = false; // else a paused song's

    FIELDS(TapPad, TouchArea)
};

// A panel on which the player finds out how late he hears the game, on the output that he is setting. It moves by the
// clock of what it plays, so it runs over a paused song, too.
class DelayPanel : public Component {
protected:
    void Enable() override; // the menu's music waits
    void Disable() override;

    static float StoredDelay(); // milliseconds, within what can be set
    static void StoreDelay(float milliseconds);

private:
    bool wasMusicPlaying = false;

    FIELDS(DelayPanel, Component)
};

}
