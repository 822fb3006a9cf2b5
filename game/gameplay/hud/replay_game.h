#pragma once
#include "game/ui/widgets/time_count_down.h"

namespace turnsong {

// Offers a revival: the song goes on from a little before the failure. It costs an ad, or nothing in the first runs of
// a new player and for who failed right at the start. Declining ends the run.
class ReplayGame : public Component {
public:
    // set in the scene, as far as the panel has them
    Ref<TimeCountDown> txtCountDown;        // at its end the ad begins by itself
    Ref<Object> btnRevival, btnFreeRevival; // one of the two is shown

    static bool IsFreeNow();

    void FreeRevival();
    void ShowAdsRewardToRevival();
    void Skip();

protected:
    void Enable() override;

private:
    void Revive(bool halfHealth);
    void KeepOffer(); // there is no ad
    void GiveUp();

    bool isAsking = false; // for one

    FIELDS(ReplayGame, Component, txtCountDown, btnRevival, btnFreeRevival)
    OPERATIONS(FreeRevival, ShowAdsRewardToRevival, Skip)
};

}
