#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/reward_data.h"

namespace turnsong {

// Shows the coins and tickets that a play has earned. The player already has them. An advert multiplies the coins: the
// factor depends on where a swinging meter is when the player presses the button.
class CoinRewardInfo : public Component {
public:
    // ---- set in the scene; all but the first may be missing
    Ref<Label> coinText;
    Ref<Object> boostCoinButton;
    std::vector<Ref<Label>> boostCoinTexts;  // the current factor, like "x5"
    Ref<Slider> boostCoinSlider;             // the meter
    std::vector<Ref<Object>> listItemReward; // for each kind of ticket: an object with a picture and a number
    Ref<Object> buttonGacha;                 // opens the wheel; visible if the play has earned tickets

    void SetInfo(int coins);
    void SetItemRewardInfo(const std::vector<GachaItemData>&);
    void OnBoostCoin();

    static float BoostRateAt(float meter); // `meter` goes from 0 to 1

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
