#include "game/screens/gifts/ad_accumulate_reward_controller.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"
#include "game/ads/ads_manager.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

constexpr int maxSteps = 7; // number of check boxes in the popup, one for each ad

void AdAccumulateRewardController::Start() {
    BeginDay();
    AdsManager::beforeInterstitial = {this, [this](const std::function<void()>& goOn) { OnWatchAd(goOn); }};
    AdsManager::onInterstitial.Set(this, [] { CountNumberTimeWatchAd(); });
}

void AdAccumulateRewardController::BeginDay() {
    if (!GameClock::BeginDay(PlayerDataStore::GetAdAccumulateResetDate)) return;
    PlayerDataStore::SetAdAccumulateRewardsToday(0);
    PlayerDataStore::SetAdAccumulateAdCount(0);
}

int AdAccumulateRewardController::StepsToGift() {
    return std::clamp(GameConfig::NUM_AD_ACCUMULATE_PER_REWARD, 1, maxSteps);
}

int AdAccumulateRewardController::StepsDone() {
    return std::clamp(PlayerDataStore::GetAdAccumulateAdCount(), 0, StepsToGift());
}

void AdAccumulateRewardController::CountNumberTimeWatchAd() {
    PlayerDataStore::SetAdAccumulateAdCount(std::min(StepsDone() + 1, StepsToGift()));
}

const RewardData* AdAccumulateRewardController::NextGift() const {
    const int today = std::max(PlayerDataStore::GetAdAccumulateRewardsToday(), 0);
    if (!listRewardData || today >= GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY) return nullptr;
    const Rewards& gifts = listRewardData->listRewardData;
    return gifts.empty() ? nullptr : gifts[std::size_t(today) % gifts.size()].get();
}

void AdAccumulateRewardController::OnWatchAd(const std::function<void()>& goOn) {
    BeginDay(); // phones keep a game open for days
    if (!NextGift()) return goOn();
    const Vec2 screen = ScreenSize();
    AdAccumulateRewardPopup& popup =
        screen.x > screen.y ? KeptFromTemplate(landscapePopup, "templates/Prefabs/AdAccumulateRewardScreenLandscape")
                            : KeptFromTemplate(portraitPopup, "templates/Prefabs/AdAccumulateRewardScreen");
    popup.Show(*this, goOn);
}

REGISTER(AdAccumulateRewardController)

}
