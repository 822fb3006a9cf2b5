#pragma once
#include "engine/scene/template.h"
#include "game/flow/song_scene_controller.h"
#include "game/progression/achievements/achievement_face.h"

namespace turnsong {

// A card that announces an achievement. It disappears after some seconds, or when it is touched.
class AchievementNotificationItemController : public AchievementFace {
public:
    void Show(const BaseAchievement&);
    void ShowMore(std::size_t count); // shows only how many others there are
    void Leave();

private:
    FIELDS(AchievementNotificationItemController, AchievementFace)
    OPERATIONS(Leave)
};

// Shows cards for the achievements that were reached in one frame, once nothing else covers the screen. New cards
// replace the old ones, and all disappear when the player leaves the scene.
class AchievementNotificationController : public Component {
public:
    // set in the scene
    Ref<Object> collectedAchievementContainer;
    TemplateWith<"AchievementNotificationItemController"> collectedAchievementPrefab;
    Ref<RectArea> buttons; // below the cards, which must not cover them; missing in the hub

    void Show(const Achievements&);
    void Hide();
    bool IsTelling() const; // whether cards are visible, or will be soon

protected:
    void Step() override;

private:
    Routine ShowRoutine();
    std::size_t CardsThatFit(std::size_t count) const;

    Achievements reached; // achievements without a card yet
    Routine showing;
    Ref<SongSceneController> scene;

    FIELDS(AchievementNotificationController, Component, collectedAchievementContainer, collectedAchievementPrefab,
           buttons)
    OPERATIONS(Hide)
};

}
