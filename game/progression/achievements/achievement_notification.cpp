#include "game/progression/achievements/achievement_notification.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/core/objects/scene_object_extensions.h"

namespace turnsong {

REGISTER(AchievementNotificationItemController)
REGISTER(AchievementNotificationController)

constexpr float shownTime = 6, shrinkTime = 0.5f; // seconds
constexpr std::size_t mostWholeCards = 3;         // of more, only their titles are told: the result can still be read
constexpr float shortCard = 44;                   // canvas units

void AchievementNotificationItemController::Show(const BaseAchievement& achievement, bool isShort) {
    ShowFace(achievement);
    txtContent->object->SetActive(!isShort);
    if (isShort) object->Get<RectArea>()->sizeDelta.y = shortCard;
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
            ->Show(*achievement, achievements.size() > mostWholeCards);
}

void AchievementNotificationController::Hide() { object->SetActive(false); }

}
