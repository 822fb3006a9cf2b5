#include "game/screens/gifts/ad_accumulate_reward_popup.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/progression/rewards/reward_system.h"
#include "game/screens/gifts/ad_accumulate_reward_controller.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

constexpr float beforeTick = 0.5f, fillTime = 0.5f, afterTick = 0.5f, afterGift = 0.2f; // seconds

void AdAccumulateRewardPopup::Show(const AdAccumulateRewardController& shown, std::function<void()> then) {
    controller = &shown;
    onHidden = std::move(then);
    const int done = AdAccumulateRewardController::StepsDone();
    const bool isEarned = done == AdAccumulateRewardController::StepsToGift();
    canHide = !isEarned;
    container->SetActive(true);
    UpdateView(isEarned ? done - 1 : done);
    if (isEarned) StartRoutine(ReceiveReward());
}

void AdAccumulateRewardPopup::Hide() {
    if (!canHide || !container->IsActive()) return;
    container->SetActive(false);
    std::exchange(onHidden, nullptr)();
}

void AdAccumulateRewardPopup::UpdateView(int ticked) {
    const int steps = AdAccumulateRewardController::StepsToGift();
    titleTxt->text = Format(Translate("Thank for watching ads\nReceive an reward after {0} more ads"),
                            steps - AdAccumulateRewardController::StepsDone());
    numRewardRemainTxt->text =
        Format(Translate("Daily limit reward\n{0}/{1}"), PlayerDataStore::GetAdAccumulateRewardsToday(),
               GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY);
    for (int i = 0; i < int(checkBoxAnimations.size()); ++i) {
        checkBoxAnimations[std::size_t(i)]->object->SetActive(i < steps);
        checkBoxAnimations[std::size_t(i)]->Init(i < ticked);
    }
    progressImg->fillAmount = float(ticked) / float(steps);
    if (const RewardData* gift = controller->NextGift()) {
        UiObjectUtils::ShowPicture(*rewardIconImg, gift->icon);
        rewardDescriptionTxt->text = Translate(gift->Description());
    }
}

// The gift and the counters are saved together, so the player gets it exactly once, even if the game is closed.
Routine AdAccumulateRewardPopup::ReceiveReward() {
    co_yield WaitRealSeconds(beforeTick);
    ChangeTo(progressImg.Get(), progressImg->fillAmount, 1, fillTime).SetRealTime();
    co_yield WaitRealSeconds(fillTime);
    checkBoxAnimations[std::size_t(AdAccumulateRewardController::StepsToGift() - 1)]->Toggle();
    co_yield WaitRealSeconds(afterTick);
    if (const RewardData* gift = controller->NextGift()) RewardSystem::ins->HandleReceivedReward(*gift);
    PlayerDataStore::SetAdAccumulateRewardsToday(PlayerDataStore::GetAdAccumulateRewardsToday() + 1);
    PlayerDataStore::SetAdAccumulateAdCount(0);
    co_yield WaitRealSeconds(afterGift);
    canHide = true;
    if (controller->NextGift()) UpdateView(0);
    else Hide(); // that was the last gift of the day
}

REGISTER(AdAccumulateRewardPopup)

}
