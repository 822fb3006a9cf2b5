#include "game/progression/achievements/achievement_face.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(AchievementFace)

void ShowPicture(Image& image, std::shared_ptr<Picture> picture) {
    image.isVisible = picture != nullptr;
    image.picture = std::move(picture);
}

void AchievementFace::ShowFace(const BaseAchievement& achievement) {
    txtTitle->text = achievement.Title();
    txtContent->text = achievement.Content();
    ShowPicture(*icon, achievement.icon);
    const bool hasAvatar = achievement.UseAvatarAchievementFilter();
    secondaryIcon->object->SetActive(hasAvatar);
    if (hasAvatar) ShowPicture(*secondaryIcon, achievement.SecondaryIcon());
}

}
