#include "game/progression/rewards/reward_received_popup.h"
#include "engine/base/register.h"
#include "engine/sound/sound.h"
#include "game/progression/rewards/reward_system.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

REGISTER(RewardReceivedPopup)

void RewardReceivedPopup::ShowRewardPopup(const std::string& message) {
    container->SetActive(false);
    Show(message, "", "");
}

void RewardReceivedPopup::ShowRewardPopup(std::shared_ptr<Picture> icon, const std::string& amount,
                                          const std::string& description) {
    container->SetActive(icon != nullptr);
    rewardIcon->picture = std::move(icon);
    UiObjectUtils::FitHeightToSpriteAspect(*rewardIcon);
    Show("", amount, description);
}

// An empty text takes no room.
static void Write(Label& label, const std::string& text) {
    label.text = text;
    label.object->SetActive(!text.empty());
}

void RewardReceivedPopup::Show(const std::string& message, const std::string& amount, const std::string& description) {
    Write(*rewardText, message);
    Write(*numText, amount);
    Write(*guideText, description);
    object->SetActive(true);
    AudioManager2::Instance().PlaySFX(sound);
}

void RewardReceivedPopup::Use() {
    RewardSystem::ins->PutOnShown();
    Hide();
}

void RewardReceivedPopup::Hide() {
    object->SetActive(false);
    RewardSystem::ins->ShowRewardReceivedPopup();
}

}
