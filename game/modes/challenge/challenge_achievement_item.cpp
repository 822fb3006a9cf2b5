#include "game/modes/challenge/challenge_achievement_item.h"
#include "engine/base/register.h"
#include "game/progression/achievements/achievement_face.h"

namespace turnsong {

REGISTER(ChallengeAchievementItemController)

constexpr float paleness = 0.3f;

void ChallengeAchievementItemController::Show(std::shared_ptr<ChallengeAchievement> shown,
                                              const std::string& challengeId) {
    achievement = std::move(shown);
    const bool isCompleted = achievement->IsCompletedIn(challengeId);
    const bool isByAd = isCompleted && achievement->HasStoredMarkIn(challengeId);
    txtTitle->text = achievement->Title();
    ShowPicture(*icon, achievement->songFilter->Icon());
    icon->color = {1, 1, 1, isCompleted ? 1 : paleness};
    collectedIcon->SetActive(isCompleted && !isByAd);
    byPassIcon->SetActive(isByAd);
}

}
