#pragma once
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/scene/scenes.h"
#include "game/ui/loading/alpha_loading.h"

namespace turnsong {
using namespace engine;

// Logs an error if a loading screen stays too long. The code that opened it has then probably ended without closing it,
// and the player is stuck.
class StuckLoadingDetector {
public:
    static inline bool isPanelOpen = false; // set while a panel above the loading screen waits for the player

    void Begin() { seconds = 0; } // also call this when a download makes progress
    void Step() {
        constexpr double tooLong = 20;
        const double before = seconds;
        if (!isPanelOpen && !AlphaLoading::IsShown()) seconds += The<Clock>().unscaledDelta; // not during adverts
        if (before < tooLong && seconds >= tooLong)
            LogError("{} is covered by a loading screen for {} seconds", The<Scenes>().ActiveName(), int(tooLong));
    }

private:
    double seconds = 0;
};

}
