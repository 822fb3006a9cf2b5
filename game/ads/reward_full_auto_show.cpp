#include "game/ads/reward_full_auto_show.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"

namespace turnsong {

constexpr int secondsToDecide = 3;

void RewardFullAutoShow::Enable() {
    txtCountDown->StartRun(secondsToDecide, {this, [this](bool) { ShowAdsReward(); }}, nullptr);
    if (!AdsManager::IsRewardedInterstitialAdReady()) Skip();
}

// The panel closes before the ad. Otherwise the player could still decline, see the ad and get no reward.
void RewardFullAutoShow::ShowAdsReward() {
    if (!object->IsActive()) return;
    Close();
    const Callback<> skip(this, [this] { onSkip.Invoke(); });
    AdsManager::ShowRewardedInterstitialAd({this, [this] { onAutoRun.Invoke(); }}, skip, skip);
}

void RewardFullAutoShow::Skip() {
    if (!object->IsActive()) return;
    Close();
    onSkip.Invoke();
}

void RewardFullAutoShow::Close() {
    object->SetActive(false);
    Stop();
}

void RewardFullAutoShow::Stop() { txtCountDown->Stop(); }

REGISTER(RewardFullAutoShow)

}
