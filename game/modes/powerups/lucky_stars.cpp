#include "game/modes/powerups/lucky_stars.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include "game/core/mode_table.h"
#include "game/core/objects/parts.h"
#include "game/core/stored.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/on_tap_sprite.h"
#include "game/gameplay/run/tutorial_controller.h"

namespace turnsong {

REGISTER(LuckyStarItem)
REGISTER(LuckyStarItemController)
REGISTER(LuckyStarBoostItem)

constexpr Stored<bool> HasCaughtStar{"lucky-star-caught"}; // once true, the hint isn't shown any more
constexpr float flightTime = 0.5f;                         // seconds for a caught star to fly to the health bar
constexpr float lowest = -10;                              // height at which a star is out of sight and removed
constexpr float blinkTime = 1, handTime = 0.3f; // seconds for one fade of the icon, and for one move of the hand
constexpr int handMoves = 20;

// ---- the falling star

float LuckyStarItem::LaneX() const { return TheRun().defaulBoxPos[std::size_t(currentLane)]->WorldPosition().x; }

void LuckyStarItem::OnAppear() {
    TheRun().musicController->Add(object);
    tickCount = 0;
    currentLane = The<Random>().Range(0, 4);
    fallSpeed = TheRun().boxSpeed * speedRate;
    object->SetWorldPosition({LaneX(), defaultPosY, 0});
    Switch(hint, !HasCaughtStar());
}

void LuckyStarItem::Tick(int) {
    if (!IsStarted() || ModeOf(gameMode).isLandscape || ++tickCount < numBpmChangeLane) return;
    tickCount = 0;
    const int way = currentLane == 0 ? 1 : currentLane == 3 ? -1 : The<Random>().Range(0, 2) * 2 - 1;
    currentLane += way;
}

void LuckyStarItem::Step() {
    LuckyItem::Step();
    if (!IsStarted() || !TheRun().isPlaying()) return; // the star pauses together with the song
    const float seconds = float(The<Clock>().delta);
    const Vec3 place = object->WorldPosition();
    const float aside = std::clamp(LaneX() - place.x, -speedChangeLane * seconds, speedChangeLane * seconds);
    object->SetWorldPosition({place.x + aside, place.y - fallSpeed * seconds, 0});
    if (place.y < lowest) End();
}

void LuckyStarItem::OnCaught() {
    HasCaughtStar.Set(true);
    Move(*object, PlaceBesideBar(), flightTime);
    ShrinkThenPulse(flightTime);
}

int LuckyStarItemController::GetProbabilityActive() const {
    if (!GameController::THIS || !TheRun().healthBar || TutorialController::IsTutorialRun()) return 0;
    if (std::ranges::any_of(AllLuckyItems(), [](const auto& star) { return star->IsStarted(); })) return 0;
    if (!HasCaughtStar()) return 100; // until the player has caught one, any loss of health brings one
    const HealthBar& health = *TheRun().healthBar;
    const float percent = float(health.currentHealth) * 100 / float(health.MAX_HEALTH);
    return percent > float(percentHp1)   ? probability_hp1
           : percent > float(percentHp2) ? probability_hp2
                                         : probability_hp3;
}

// ---- the star beside the health bar

void LuckyStarBoostItem::OnAppear() {
    if (auto* button = object->Get<OnTapSprite>()) button->SetEnabled(true);
    object->SetWorldPosition(PlaceBesideBar());
    object->scale = {smallScale, smallScale, 1};
    Switch(iconOn->object, false);
    Switch(iconOff->object, true);
    iconOff->color.a = 1;
    FadeTo(*iconOff, 0.5f, blinkTime).SetLoops(-1, true).SetId(object);
    if (!iconHand) return;
    iconHand->SetActive(true);
    iconHand->position.y = -0.8f;
    MoveLocalY(*iconHand, -0.5f, handTime).SetLoops(handMoves, true).SetId(object).OnDone(this, [this] {
        iconHand->SetActive(false);
    });
}

// Follows the health bar when the window changes its shape. The hint is hidden while there is a caught star in the next
// slot, because its text would cover that star.
void LuckyStarBoostItem::Step() {
    LuckyItem::Step();
    if (IsBesideBar()) object->SetWorldPosition(PlaceBesideBar());
    if (IsStarted()) Switch(hint, object->NeedAbove<LuckyItems>().FreeSlot() <= Slot() + 1);
}

void LuckyStarBoostItem::OnCaught() {
    if (auto* button = object->Get<OnTapSprite>()) button->SetEnabled(false); // from now on, touches reach the lanes
    Switch(iconHand, false);
    Switch(iconOff->object, false);
    Switch(iconOn->object, true);
    ShrinkThenPulse(0);
}

}
