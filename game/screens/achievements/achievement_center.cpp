#include "game/screens/achievements/achievement_center.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/screens/achievements/achievement_item.h"

namespace turnsong {

REGISTER(AchievementListController)
REGISTER(AchievementCenterController)

void AchievementCenterController::ShowAchievementList() {
    object->SetActive(true);
    achievementListController->Show();
    AnalyticsEventHub::NavigationEvents.OnClick("Achievement");
}

void AchievementListController::Show() {
    CommonExtensions::DestroyChildrenWithComponent<AchievementItemController>(*achievementContainer);
    const auto collection = The<Resources>().Find<AchievementCollection>(collectionResourcePath);
    if (!collection) return;
    int reached = 0;
    for (const AchievementPtr& achievement : collection->AllAchievements()) {
        if (!achievement->Show()) continue;
        AchievementItemController& cell = BindToUI(achievement);
        if (achievement->Collected()) cell.object->SetIndex(reached++);
    }
}

AchievementItemController& AchievementListController::BindToUI(AchievementPtr achievement) {
    Object* made = Instantiate(*achievementItemPrefab->object, achievementContainer.Get());
    made->name = achievement->id;
    auto& cell = made->Need<AchievementItemController>();
    cell.Show(std::move(achievement));
    return cell;
}

}
