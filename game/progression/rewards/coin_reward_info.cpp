#include "game/progression/rewards/coin_reward_info.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/analytics.h"
#include "engine/motion/tween.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/flow/player_info.h"
#include "game/flow/watch_ad.h"
#include "game/ui/widgets/number_running.h"

namespace turnsong {

REGISTER(CoinRewardInfo)

constexpr float swingTime = 1.5f; // seconds in which the meter swings from end to end
constexpr float countTime = 0.6f; // seconds for counting the coins up

// ---- what was earned

void CoinRewardInfo::SetInfo(int coins) {
    if (isBoosted) coins = int(GameConfig::COIN_BOOST_RATE_BY_ADS * float(coins));
    coinNum = coins;
    coinText->text = std::to_string(coins);
    if (auto counting = coinText->object->Get<NumberRunning>()) counting->startRun(0, coins, countTime);
    if (!boostCoinButton) return;
    const bool isOffered = !isBoosted && GameConfig::GET_MORE_COIN_BY_ADS_ENABLE >= 1;
    boostCoinButton->SetActive(isOffered);
    if (isOffered) StartBoostMeter();
}

void CoinRewardInfo::SetItemRewardInfo(const std::vector<GachaItemData>& items) {
    for (std::size_t i = 0; i < listItemReward.size(); ++i) {
        Object& slot = *listItemReward[i];
        slot.SetActive(i < items.size());
        if (i >= items.size()) continue;
        slot.NeedBelow<Image>().picture = items[i].itemMaster->icon;
        slot.NeedBelow<Label>().text = "x" + std::to_string(items[i].num);
    }
    Switch(buttonGacha, !items.empty());
}

// ---- more for an advert

float CoinRewardInfo::BoostRateAt(float meter) {
    const auto& rates = GameConfig::LIST_COIN_BOOST_RATE_BY_ADS;
    if (rates.empty()) return 1;
    return rates[std::min(std::size_t(Clamp01(meter) * float(rates.size())), rates.size() - 1)];
}

void CoinRewardInfo::StartBoostMeter() {
    The<Tweens>().Kill(boostCoinSlider.Get());
    boostCoinSlider->Set(0);
    ShowBoostRate();
    Animate(boostCoinSlider.Get(), swingTime, [slider = boostCoinSlider](float place) { slider->Set(place); })
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, true)
        .OnUpdate(this, [this] { ShowBoostRate(); });
}

void CoinRewardInfo::ShowBoostRate() {
    for (const auto& text : boostCoinTexts) text->text = "x" + ShowNumber(BoostRateAt(boostCoinSlider->value));
}

void CoinRewardInfo::OnBoostCoin() {
    if (isAdRunning || isBoosted) return;
    isAdRunning = true;
    The<Tweens>().Kill(boostCoinSlider.Get());
    const int more = int((BoostRateAt(boostCoinSlider->value) - 1) * float(coinNum));
    WatchAdFor({this, [this, more] { PayBoost(more); }}, {this, [this] {
                                                              isAdRunning = false;
                                                              StartBoostMeter();
                                                          }});
}

void CoinRewardInfo::PayBoost(int more) {
    isAdRunning = false;
    isBoosted = true;
    PlayerDataStore::AddCoins(more);
    PlayerInfoController::Instance().UpdatePlayerCoin();
    boostCoinButton->SetActive(false);
    coinText->text = std::to_string(coinNum + more);
    The<Analytics>().Note("Coin:GetMore:WatchAds");
}

}
