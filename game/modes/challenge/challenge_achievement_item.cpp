#include "game/modes/challenge/challenge_achievement_item.h"
#include "engine/base/register.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

REGISTER(ChallengeAchievementItemController)

constexpr float unsolvedIconAlpha = 0.3f;
constexpr const char* difficulties[] = {"Easy", "Normal", "Hard", "Hell"}; // in the order of DifficultMode

void ChallengeAchievementItemController::Show(std::shared_ptr<ChallengeAchievement> shown,
                                              const std::string& challengeId, bool isLocked) {
    achievement = std::move(shown);
    const bool isCompleted = achievement->IsCompletedIn(challengeId);
    const bool isByAd = isCompleted && achievement->HasStoredMarkIn(challengeId);
    txtTitle->text = achievement->Title();
    txtDifficulty->text = Translate(difficulties[int(achievement->difficultMode)]);
    UiObjectUtils::ShowPicture(*icon, achievement->songFilter->Icon());
    icon->color = {1, 1, 1, isCompleted ? 1 : unsolvedIconAlpha};
    collectedIcon->SetActive(isCompleted && !isByAd);
    byPassIcon->SetActive(isByAd);
    closed->isTakingTouches = isLocked;
    object->Need<Button>().isInteractable = !isLocked;
}

void ChallengeAchievementItemController::OnClickClosed() {
    ToastManager::Instance().showToast(Translate("Solve the challenge before it first!"));
}

}
