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
constexpr float cardGap = 4, roomForCards = 280;  // canvas units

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

// Where there are more than fit between the screen's buttons, they lie over one another, with their titles to be seen.
void AchievementNotificationController::FitCards(int count) const {
    const float card = collectedAchievementPrefab->object->Get<RectArea>()->sizeDelta.y;
    collectedAchievementContainer->Get<Layout>()->spacing =
        std::min(cardGap, (roomForCards - float(count) * card) / float(std::max(1, count - 1)));
}

void AchievementNotificationController::Hide() { object->SetActive(false); }

}
