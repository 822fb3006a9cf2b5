#pragma once
#include "engine/base/clock.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Ads at the start of the game and when the player comes back to it. Who has started it a few times only sees none.
class AppOpenAdsManager : public TheOne<AppOpenAdsManager> {
public:
    static void AppOpen_LoadAds(Callback<> onLoaded);
    static void AppOpen_ShowAdIfAvailable(bool checkAdGap); // whether other ads must be some time ago

    double lastTimeShowAppOpenAd = -1e6; // Clock::Real; also of a result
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
