#pragma once
#include "engine/base/clock.h"
#include "engine/base/service.h"
#include "engine/sound/sound.h"
#include <utility>

namespace turnsong {
using namespace engine;

// Pauses the game and its sound for as long as this object exists.
class GamePause {
public:
    GamePause() : scaleBefore(std::exchange(The<Clock>().scale, 0.0f)) { MuteSound(); }
    GamePause(const GamePause&) = delete;
    ~GamePause() {
        The<Clock>().scale = scaleBefore;
        The<SoundDevice>().PauseAll(false);
    }

    // Call again when the player returns to the window, because the engine then resumes all sound.
    void MuteSound() const { The<SoundDevice>().PauseAll(true); }

private:
    const float scaleBefore;
};

}
