#pragma once
#include "game/ui/widgets/time_count_down.h"

namespace turnsong {

// Offers a revival: the song continues from a little before the failure. It costs an ad, but is free once in a new
// player's first runs, and after a failure right at the start. Declining ends the run.
class ReplayGame : public Component {
public:
    // set in the template; any may be missing
    Ref<TimeCountDown> txtCountDown;        // at its end the ad starts by itself
    Ref<Object> btnRevival, btnFreeRevival; // one of the two is shown

    static bool IsFreeNow();

    void FreeRevival();
    void ShowAdsRewardToRevival();
    void Skip();

protected:
    void Enable() override;

private:
    void Revive(bool halfHealth);
    void OnNoAd();
    void GiveUp();

    bool isAdRequested = false;

    FIELDS(ReplayGame, Component, txtCountDown, btnRevival, btnFreeRevival)
    OPERATIONS(FreeRevival, ShowAdsRewardToRevival, Skip)
};

}
