#pragma once
#include "engine/scene/event_list.h"
#include "game/ui/widgets/time_count_down.h"

namespace turnsong {

// A panel that offers a rewarded ad. The ad starts by itself after three seconds unless the player declines it. The
// panel closes when the ad starts, or immediately if there is none.
class RewardFullAutoShow : public Component {
public:
    // set in the scene
    EventList onAutoRun; // called when the reward was earned
    EventList onSkip;    // called when the ad was declined or left early, or if there is none
    Ref<TimeCountDown> txtCountDown;

    void ShowAdsReward();
    void Skip();
    void Stop(); // stops the countdown

protected:
    void Enable() override;

private:
    void Close();

    FIELDS(RewardFullAutoShow, Component, onAutoRun, onSkip, txtCountDown)
    OPERATIONS(ShowAdsReward, Skip, Stop)
};

}
