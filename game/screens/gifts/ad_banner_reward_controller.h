#pragma once
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Pauses a song when the player returns after tapping the ad banner. If they were away long enough, they get a lucky
// star, once per song.
class AdBannerRewardController : public TheOne<AdBannerRewardController> {
public:
    static void SetTimeClickBanner();
    void CheckAndShowPopupAfterClickBanner();

protected:
    void Start() override;

private:
    bool isGetReward = false; // the star was given in this scene

    FIELDS(AdBannerRewardController, Component)
};

}
