#pragma once
#include "game/core/singleton.h"
#include "game/screens/gifts/ad_accumulate_reward_popup.h"

namespace turnsong {

// Gives the player a gift after every few interstitial ads, up to a daily limit. Before each ad, a popup shows how many
// are left until the next gift.
class AdAccumulateRewardController : public TheOne<AdAccumulateRewardController> {
public:
    std::shared_ptr<ListRewardData> listRewardData; // null if there are no gifts; then no popup is shown

    // Called before an interstitial ad. Shows the popup, and calls goOn once it is closed. If there are no more gifts
    // today, calls goOn immediately.
    void OnWatchAd(const std::function<void()>& goOn);
    static void CountNumberTimeWatchAd();

    const RewardData* NextGift() const; // null if there are no more today
    static int StepsToGift();           // number of ads for one gift
    static int StepsDone();

protected:
    void Start() override;

private:
    static void BeginDay();

    Ref<AdAccumulateRewardPopup> portraitPopup, landscapePopup;

    FIELDS(AdAccumulateRewardController, Component, listRewardData)
};

}
