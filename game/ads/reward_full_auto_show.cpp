#include "game/ads/reward_full_auto_show.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"

namespace turnsong {

constexpr int secondsToDecide = 3;

void RewardFullAutoShow::Enable() {
    isAdRequested = false;
    txtCountDown->StartRun(secondsToDecide, {this, [this](bool) { ShowAdsReward(); }}, nullptr);
    if (!AdsManager::IsRewardedInterstitialAdReady()) Skip();
}

void RewardFullAutoShow::ShowAdsReward() {
    if (!object->IsActive() || std::exchange(isAdRequested, true)) return;
    Stop();
    const Callback<> skip(this, [this] {
        isAdRequested = false;
        Skip();
    });
    AdsManager::ShowRewardedInterstitialAd({this, [this] { onAutoRun.Invoke(); }}, skip, skip);
}

// Does nothing once an ad has been requested. Otherwise the player could see the ad and get no reward.
void RewardFullAutoShow::Skip() {
    if (!object->IsActive() || isAdRequested) return;
    object->SetActive(false);
    Stop();
    onSkip.Invoke();
}

void RewardFullAutoShow::Stop() { txtCountDown->Stop(); }

REGISTER(RewardFullAutoShow)

}
