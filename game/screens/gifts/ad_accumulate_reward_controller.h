#pragma once
#include "game/core/singleton.h"
#include "game/screens/gifts/ad_accumulate_reward_popup.h"

namespace turnsong {

// A gift after every few breaks, up to a number a day. Before each break a card shows how far away it is.
class AdAccumulateRewardController : public TheOne<AdAccumulateRewardController> {
public:
    std::shared_ptr<ListRewardData> listRewardData; // none: there are no gifts, and no card

    void OnWatchAd(const std::function<void()>& goOn); // calls it when the card is closed, or at once without one
    static void CountNumberTimeWatchAd();

    const RewardData* NextGift() const; // none today
    static int StepsToGift();           // breaks for one gift
    static int StepsDone();

protected:
    void Start() override;

private:
    static void BeginDay();

    Ref<AdAccumulateRewardPopup> portraitPopup, landscapePopup;

    FIELDS(AdAccumulateRewardController, Component, listRewardData)
};

}
