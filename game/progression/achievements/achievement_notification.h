#pragma once
#include "engine/scene/template.h"
#include "game/progression/achievements/achievement_face.h"

namespace turnsong {

// A card that tells of something reached. It goes by itself.
class AchievementNotificationItemController : public AchievementFace {
public:
    void Show(const BaseAchievement&, bool isShort);

private:
    FIELDS(AchievementNotificationItemController, AchievementFace)
};

// Shows a card for each thing that was reached at once. New ones take the place of the last ones.
class AchievementNotificationController : public Component {
public:
    // set in the scene
    Ref<Object> collectedAchievementContainer;
    std::shared_ptr<Template> collectedAchievementPrefab;

    void Show(const Achievements&);
    void Hide();

private:
    FIELDS(AchievementNotificationController, Component, collectedAchievementContainer, collectedAchievementPrefab)
    OPERATIONS(Hide)
};

}
