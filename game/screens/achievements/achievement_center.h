#pragma once
#include "engine/scene/template.h"
#include "game/flow/mode_select_controller.h"
#include "game/progression/achievements/achievement_collection.h"

namespace turnsong {

class AchievementItemController;

// Lists the achievements: first those that the player has, then the rest, both in the order of the collection.
class AchievementListController : public Component {
public:
    // set in the template
    TemplateWith<"AchievementItemController"> achievementItemPrefab;
    Ref<Object> achievementContainer;
    std::string collectionResourcePath;

    void Show(); // rebuilds the list

private:
    AchievementItemController& BindToUI(AchievementPtr);

    FIELDS(AchievementListController, Component, achievementItemPrefab, achievementContainer, collectionResourcePath)
    OPERATIONS(Show)
};

// The hub's page of achievements.
class AchievementCenterController : public Component, public HubPage {
public:
    Ref<AchievementListController> achievementListController; // set in the template

    void ShowAchievementList();
    void Open() override { ShowAchievementList(); }

private:
    FIELDS(AchievementCenterController, Component, achievementListController)
    OPERATIONS(ShowAchievementList)
};

}
