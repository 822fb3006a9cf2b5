#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/reward_data.h"

namespace turnsong {

// Shows what a play has earned; it is the player's already. For an advert the coins become more: how many times more
// tells a meter that swings until he touches the button.
class CoinRewardInfo : public Component {
public:
    // ---- set in the scene; only the first is needed
    Ref<Label> coinText;
    Ref<Object> boostCoinButton;
    std::vector<Ref<Label>> boostCoinTexts;  // "x5", as the meter stands
    Ref<Slider> boostCoinSlider;             // the meter
    std::vector<Ref<Object>> listItemReward; // tickets, each with a picture and a number
    Ref<Object> buttonGacha;                 // leads to the wheel, when there are tickets

    void SetInfo(int coins);
    void SetItemRewardInfo(const std::vector<GachaItemData>&);
    void OnBoostCoin();

    static float BoostRateAt(float meter); // from 0 to 1

private:
    void StartBoostMeter();
    void ShowBoostRate();
    void PayBoost(int more);

    int coinNum = 0;
    bool isBoosted = false, isAdRunning = false;

    FIELDS(CoinRewardInfo, Component, coinText, boostCoinButton, boostCoinTexts, boostCoinSlider, listItemReward,
           buttonGacha)
    OPERATIONS(OnBoostCoin)
};

}
