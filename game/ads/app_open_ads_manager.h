#pragma once
#include "engine/base/clock.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Shows ads at the start of the game and when the player returns to it. New players, who have started the game only a
// few times, see none.
class AppOpenAdsManager : public TheOne<AppOpenAdsManager> {
public:
    static void AppOpen_LoadAds(Callback<> onLoaded);
    static void AppOpen_ShowAdIfAvailable(bool checkAdGap); // checkAdGap: only if the last ad was some time ago

    double lastTimeShowAppOpenAd = -1e6; // Clock::Real() time; the result screen sets it, too, to delay the next ad
    Signal<> onShow, onOver;

protected:
    void Start() override;

private:
    void Load(const Callback<>& onLoaded);
    bool IsAvailable(bool checkAdGap) const;

    bool isHeld = false;
    Date loadTime;
    int showCount = 0; // in this run of the game

    FIELDS(AppOpenAdsManager, Component)
};

}
