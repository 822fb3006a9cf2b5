#include "game/progression/achievements/achievement_face.h"
#include "engine/base/register.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

REGISTER(AchievementFace)

void AchievementFace::ShowFace(const BaseAchievement& achievement) {
    txtTitle->text = achievement.Title();
    txtContent->text = achievement.Content();
    UiObjectUtils::ShowPicture(*icon, achievement.icon);
    const bool hasAvatar = achievement.UseAvatarAchievementFilter();
    secondaryIcon->object->SetActive(hasAvatar);
    if (hasAvatar) UiObjectUtils::ShowPicture(*secondaryIcon, achievement.SecondaryIcon());
}

}
