#pragma once
#include "engine/ui/controls.h"
#include "game/progression/achievements/achievement.h"

namespace turnsong {

// What every picture of an achievement shows: a card, a row of a list.
class AchievementFace : public Component {
public:
    // set in the template
    Ref<Label> txtTitle, txtContent;
    Ref<Image> icon, secondaryIcon; // the second one is that of a singer

protected:
    void ShowFace(const BaseAchievement&);

    FIELDS(AchievementFace, Component, txtTitle, txtContent, icon, secondaryIcon)
};

}
