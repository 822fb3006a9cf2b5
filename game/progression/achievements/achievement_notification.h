#pragma once
#include "engine/scene/template.h"
#include "game/flow/song_scene_controller.h"
#include "game/progression/achievements/achievement_face.h"

namespace turnsong {

// A card that tells of something reached. It goes by itself, or at a touch.
class AchievementNotificationItemController : public AchievementFace {
public:
    void Show(const BaseAchievement&);
    void ShowMore(std::size_t count); // only how many others there are
    void Leave();

private:
    FIELDS(AchievementNotificationItemController, AchievementFace)
    OPERATIONS(Leave)
};

// Shows cards for what was reached in one frame, when nothing else wants to be read. New ones take the place of the last
// ones, and all go with the player.
class AchievementNotificationController : public Component {
public:
    // set in the scene
    Ref<Object> collectedAchievementContainer;
    TemplateWith<"AchievementNotificationItemController"> collectedAchievementPrefab;
    Ref<RectArea> buttons; // below the cards, to be pressed meanwhile; may be missing

    void Show(const Achievements&);
    void Hide();
    bool IsTelling() const; // cards are seen, or will be soon

protected:
    void Step() override;

private:
    Routine ShowRoutine();
    std::size_t CardsThatFit(std::size_t count) const;

    Achievements reached; // and not shown yet
    Routine showing;
    Ref<SongSceneController> scene;

    FIELDS(AchievementNotificationController, Component, collectedAchievementContainer, collectedAchievementPrefab,
           buttons)
    OPERATIONS(Hide)
};

}
