#include "game/progression/achievements/achievement_notification.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"
#include "game/core/objects/scene_object_extensions.h"
#include <algorithm>

namespace turnsong {

REGISTER(AchievementNotificationItemController)
REGISTER(AchievementNotificationController)

constexpr float shownTime = 6, shrinkTime = 0.5f; // seconds
constexpr float cardGap = 8;
constexpr int cardsThatFit = 5;

void AchievementNotificationItemController::Show(const BaseAchievement& achievement) {
    ShowFace(achievement);
    ScaleTo(*object, {0, 0, 0}, shrinkTime).SetDelay(shownTime);
}

void AchievementNotificationController::Show(const Achievements& achievements) {
    if (achievements.empty()) return;
    object->SetActive(true);
    Object& container = *collectedAchievementContainer;
    CommonExtensions::DestroyChildrenWithComponent<AchievementNotificationItemController>(container);
    for (const AchievementPtr& achievement : achievements)
        Instantiate(*collectedAchievementPrefab->object, &container)
            ->Get<AchievementNotificationItemController>()
            ->Show(*achievement);
    FitCards(int(achievements.size()));
}

// Too many for their place lie over one another, with their titles to be seen.
void AchievementNotificationController::FitCards(int count) const {
    const float card = collectedAchievementPrefab->object->Get<RectArea>()->sizeDelta.y;
    const int hidden = std::max(0, count - cardsThatFit);
    collectedAchievementContainer->Get<Layout>()->spacing =
        cardGap - float(hidden) * (card + cardGap) / float(std::max(1, count - 1));
}

void AchievementNotificationController::Hide() { object->SetActive(false); }

}
