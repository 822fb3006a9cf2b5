#pragma once
#include "engine/base/clock.h"
#include "engine/ui/controls.h"
#include "game/core/singleton.h"

namespace turnsong {

// Shows the player's coins. A few times a day, it offers more coins for watching an advert.
class PlayerInfo : public Component {
public:
    // set in the template
    Ref<Label> coinText;
    Ref<Object> getMoreCoinButton;

    void UpdateCoinInfo();
    void OnAddMoreCoin();

protected:
    void Start() override;
    void Step() override;

private:
    static void WatchAd();
    static void TakeReward();

    Date today; // the day for which the offer is shown

    FIELDS(PlayerInfo, Component, coinText, getMoreCoinButton)
    OPERATIONS(UpdateCoinInfo, OnAddMoreCoin)
};

// Updates all displays of coins. Call this after changing the player's coins:
//     PlayerInfoController::Instance().UpdatePlayerCoin();
class PlayerInfoController : public Singleton<PlayerInfoController> {
public:
    void Register(PlayerInfo&);
    void UpdatePlayerCoin();

private:
    std::vector<Ref<PlayerInfo>> displays;

    FIELDS(PlayerInfoController, Component)
};

}
