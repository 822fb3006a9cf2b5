#pragma once
#include "engine/scene/event_list.h"
#include "game/ui/widgets/time_count_down.h"

namespace turnsong {

// A panel with an offer that begins by itself after three seconds, unless the player declines it. Without an ad it goes
// at once.
class RewardFullAutoShow : public Component {
public:
    // set in the scene
    EventList onAutoRun; // it was earned
    EventList onSkip;    // it was declined, left early, or there is no ad
    Ref<TimeCountDown> txtCountDown;

    void ShowAdsReward();
    void Skip();
    void Stop(); // counting, when the player takes the offer himself

protected:
    void Enable() override;

private:
    bool isAsking = false; // for an advert

    FIELDS(RewardFullAutoShow, Component, onAutoRun, onSkip, txtCountDown)
    OPERATIONS(ShowAdsReward, Skip, Stop)
};

}
