#pragma once
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Who taps the ad strip in a song finds it paused when he comes back, and for a longer stay a lucky star: one a song.
class AdBannerRewardController : public TheOne<AdBannerRewardController> {
public:
    static void SetTimeClickBanner();
    void CheckAndShowPopupAfterClickBanner();

protected:
    void Start() override;

private:
    bool isGetReward = false; // in this scene

    FIELDS(AdBannerRewardController, Component)
};

}
