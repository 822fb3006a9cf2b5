#pragma once
#include "engine/ui/controls.h"
#include "game/progression/achievements/achievement.h"

namespace turnsong {

// Base class of everything that shows an achievement: cards, and rows of a list.
class AchievementFace : public Component {
public:
    // set in the template
    Ref<Label> txtTitle, txtContent;
    Ref<Image> icon, secondaryIcon; // the second one shows a singer

protected:
    void ShowFace(const BaseAchievement&);

    FIELDS(AchievementFace, Component, txtTitle, txtContent, icon, secondaryIcon)
};

}
