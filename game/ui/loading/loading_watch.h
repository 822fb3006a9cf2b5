#pragma once
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/scene/scenes.h"
#include "game/ui/loading/alpha_loading.h"

namespace turnsong {
using namespace engine;

// Notices an overlay that stays for good: whoever began it has gone without ending it, and no touch leads on.
class LoadingWatch {
public:
    static inline bool isPlayerAsked = false; // something lies over it that he has to close

    void Begin() { seconds = 0; } // also when a download gets on
    void Step() {
        constexpr double tooLong = 20;
        const double before = seconds;
        if (!isPlayerAsked && !AlphaLoading::IsShown()) seconds += The<Clock>().unscaledDelta; // else an advert is on
        if (before < tooLong && seconds >= tooLong)
            LogError("{} is covered by a loading screen for {} seconds", The<Scenes>().ActiveName(), int(tooLong));
    }

private:
    double seconds = 0;
};

}
