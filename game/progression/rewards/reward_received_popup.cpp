#include "game/progression/rewards/reward_received_popup.h"
#include "engine/base/register.h"
#include "game/progression/rewards/reward_system.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

REGISTER(RewardReceivedPopup)

void RewardReceivedPopup::ShowRewardPopup(const std::string& message) {
    container->SetActive(false);
    Show(message, "", "");
}

void RewardReceivedPopup::ShowRewardPopup(std::shared_ptr<Picture> icon, const std::string& amount,
                                          const std::string& description) {
    container->SetActive(true);
    rewardIcon->picture = std::move(icon);
    UiObjectUtils::FitHeightToSpriteAspect(*rewardIcon);
    Show("", amount, description);
}

void RewardReceivedPopup::Show(const std::string& message, const std::string& amount, const std::string& description) {
    rewardText->text = message;
    numText->text = amount;
    guideText->text = description;
    object->SetActive(true);
}

void RewardReceivedPopup::Hide() {
    object->SetActive(false);
    RewardSystem::ins->ShowRewardReceivedPopup();
}

}
