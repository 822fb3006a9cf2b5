#pragma once
#include "game/progression/achievements/achievement_face.h"

namespace turnsong {

// One achievement in the list. A tap opens the page where the player can earn it, if that is in the story or free play.
class AchievementItemController : public AchievementFace {
public:
    // set in the template
    Ref<Label> txtReward;
    Ref<Object> locked, blur; // shown until the achievement is earned
    Ref<Object> progressContainer;
    Ref<Image> progress;
    Ref<Label> txtProgressDetail; // "2 / 3"

    void Show(AchievementPtr);
    void OnClick();

private:
    void ShowProgress(bool isCollected);

    AchievementPtr achievement;

    FIELDS(AchievementItemController, AchievementFace, txtReward, locked, blur, progressContainer, progress,
           txtProgressDetail)
    OPERATIONS(OnClick)
};

}
