#pragma once
#include "engine/base/clock.h"
#include "engine/base/service.h"
#include "engine/sound/sound.h"
#include <utility>

namespace turnsong {
using namespace engine;

// The game stands still and is silent for as long as this lives.
class HeldGame {
public:
    HeldGame() : scaleBefore(std::exchange(The<Clock>().scale, 0.0f)) { BeSilent(); }
    HeldGame(const HeldGame&) = delete;
    ~HeldGame() {
        The<Clock>().scale = scaleBefore;
        The<SoundDevice>().PauseAll(false);
    }

    void BeSilent() const { The<SoundDevice>().PauseAll(true); } // again, when the player comes back to the window

private:
    const float scaleBefore;
};

}
