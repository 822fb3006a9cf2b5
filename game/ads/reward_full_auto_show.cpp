#include "game/ads/reward_full_auto_show.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"

namespace turnsong {

constexpr int secondsToDecide = 3;

void RewardFullAutoShow::Enable() {
    txtCountDown->StartRun(secondsToDecide, {this, [this](bool) { ShowAdsReward(); }}, nullptr);
    if (!AdsManager::IsRewardedInterstitialAdReady()) Skip();
}

void RewardFullAutoShow::ShowAdsReward() {
    Stop();
    const Callback<> skip(this, [this] { Skip(); });
    AdsManager::ShowRewardedInterstitialAd({this, [this] { onAutoRun.Invoke(); }}, skip, skip);
}

void RewardFullAutoShow::Skip() {
    if (!object->IsActive()) return;
    object->SetActive(false);
    Stop();
    onSkip.Invoke();
}

void RewardFullAutoShow::Stop() { txtCountDown->Stop(); }

REGISTER(RewardFullAutoShow)

}
