#include "game/progression/achievements/achievement_notification.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/progression/achievements/achievement_event_handler.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/shade.h"

namespace turnsong {

REGISTER(AchievementNotificationItemController)
REGISTER(AchievementNotificationController)

constexpr float shownTime = 6, shrinkTime = 0.5f, goneTime = 0.15f; // seconds
constexpr std::size_t cardsInHub = 3;                               // more would cover the hub's buttons
constexpr float shortCard = 48; // height of the card that shows how many others there are, in canvas units

void AchievementNotificationItemController::Show(const BaseAchievement& achievement) {
    ShowFace(achievement);
    ScaleTo(*object, {0, 0, 0}, shrinkTime).SetDelay(shownTime);
}

void AchievementNotificationItemController::ShowMore(std::size_t count) {
    txtTitle->text = Format(Translate("{0} more"), count);
    for (const Component* part :
         std::initializer_list<const Component*>{txtContent.Get(), icon.Get(), secondaryIcon.Get()})
        part->object->SetActive(false);
    object->Need<RectArea>().sizeDelta.y = shortCard;
    ScaleTo(*object, {0, 0, 0}, shrinkTime).SetDelay(shownTime);
}

void AchievementNotificationItemController::Leave() { ScaleTo(*object, {0, 0, 0}, goneTime); }

void AchievementNotificationController::Show(const Achievements& achievements) {
    if (achievements.empty()) return;
    object->SetActive(true);
    scene = The<Game>().Find<SongSceneController>();
    showing.Stop();
    reached.insert(reached.end(), achievements.begin(), achievements.end());
    showing = StartRoutine(ShowRoutine());
}

Routine AchievementNotificationController::ShowRoutine() {
    co_yield NextFrame(); // more achievements may follow in this frame
    co_yield Until{[] { return !Shade::IsUp(); }};
    const Achievements achievements = std::exchange(reached, {});
    Object& container = *collectedAchievementContainer;
    CommonExtensions::DestroyChildrenWithComponent<AchievementNotificationItemController>(container);
    const auto add = [&] {
        return Instantiate(*collectedAchievementPrefab->object, &container)->Get<AchievementNotificationItemController>();
    };
    const std::size_t whole = CardsThatFit(achievements.size());
    for (std::size_t i = 0; i < whole; ++i) add()->Show(*achievements[i]);
    if (achievements.size() > whole) add()->ShowMore(achievements.size() - whole);
}

// Returns how many cards fit above the buttons. If that isn't all of them, there is also room for the short card.
std::size_t AchievementNotificationController::CardsThatFit(std::size_t count) const {
    if (!buttons) return std::min(count, cardsInHub);
    const auto& area = collectedAchievementContainer->Need<RectArea>();
    const float unit = area.World().Size().x / area.Size().x;
    const float room = (area.World().max.y - buttons->World().max.y) / unit;
    const float spacing = collectedAchievementContainer->Need<Layout>().spacing;
    const float card = collectedAchievementPrefab->object->Need<RectArea>().sizeDelta.y + spacing;
    std::size_t whole = count;
    while (whole > 1 && float(whole) * card + (whole < count ? shortCard : -spacing) > room) --whole;
    return whole;
}

bool AchievementNotificationController::IsTelling() const {
    const auto cards = collectedAchievementContainer->GetAllBelow<AchievementNotificationItemController>();
    const auto isSeen = [](const auto* card) { return card->object->scale.x > 0; };
    return IsOn() && (showing.IsRunning() || std::ranges::any_of(cards, isSeen));
}

void AchievementNotificationController::Step() {
    if (scene && scene->IsLeaving()) Hide();
}

// Achievements that haven't been shown yet are shown next time.
void AchievementNotificationController::Hide() {
    showing.Stop();
    AchievementMemory::Instance().AnnounceLater(std::exchange(reached, {}));
    object->SetActive(false);
}

}
