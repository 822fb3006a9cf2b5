#include "game/gameplay/run/health_bar.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr float barTime = 0.5f;                  // seconds for the bar to reach a new value
constexpr float losing = 0.25f, winning = 0.75f; // shares of the health at which the faces change
constexpr float alike = 0.3f;                    // two colours that are closer than this look much the same
constexpr Color shade{0.6f, 0.6f, 0.6f};

float HealthBar::UsualMaximum() {
    return GameConfig::MAX_HEALTH >= 1 ? float(GameConfig::MAX_HEALTH) : Health().MAX_HEALTH;
}

// Not in Start, which isn't called while the player has hidden the display.
HealthBar::HealthBar() { ResetHealthIncreaseRatio(); }

void HealthBar::Start() {
    if (!myIcon || !opIcon) DebugLog::LogError("HealthBar: myIcon or opIcon is null");
}

void HealthBar::Reset(const MapData& stage, float maximum) {
    if (maximum <= 0) maximum = stage.maxHealth >= 1 ? float(stage.maxHealth) : UsualMaximum();
    Begin(maximum * BoostState::GetHealthRate());
    for (const auto& face : {myIcon, opIcon})
        if (face && MusicController::ins) MusicController::ins->Add(face->object); // it moves to the beat
    AfterChange();
}

void HealthBar::Init() {
    Begin(UsualMaximum());
    UpdateBar();
}

void HealthBar::Increase(int count) {
    Gain(count);
    AfterChange();
}

void HealthBar::Decrease(float amount) {
    Lose(amount);
    AfterLoss();
}

void HealthBar::Decrease(float amount, int minimum) {
    Lose(amount, minimum);
    AfterLoss();
}

void HealthBar::SetPlayerHealth(float health) {
    SetTo(health);
    AfterChange();
}

void HealthBar::SetMaxHealth(float maximum) {
    SetMaximum(maximum);
    UpdateBar();
}

void HealthBar::RefillHealth(int percent) {
    LogInfo("REFILL HEALTH");
    Increase(int(MAX_HEALTH * percent / 100));
}

void HealthBar::RefillFull() {
    SetTo(MAX_HEALTH);
    AfterChange();
}

void HealthBar::Copy(const HealthBar& other) {
    static_cast<Health&>(*this) = other;
    UpdateBar();
}

void HealthBar::ResetHealthIncreaseRatio() { healthIncreaseRatio = float(GameConfig::HEALTH_INCREASE_AMOUNT); }

void HealthBar::AfterChange() {
    UpdateBar();
    TellGame();
}

void HealthBar::AfterLoss() {
    if (IsDead()) onDie.Invoke();
    else UpdateBar();
    TellGame();
}

void HealthBar::TellGame() {
    if (GameController::THIS) GameController::THIS->OnUpdateHealthBar();
}

// An animated face is only restarted when its pictures change.
void HealthBar::ShowSinger(const Character* singer, float share, const Ref<Image>& face, const Ref<ImageAnimate>& own,
                           const Ref<Image>& part) {
    if (!singer) return;
    const bool isLosing = share <= losing, isWinning = share >= winning;
    const auto& still = isLosing ? singer->iconDie : isWinning ? singer->iconFull : singer->icon;
    const Pictures& moving = isLosing    ? singer->iconDieAnimated
                             : isWinning ? singer->iconFullAnimated
                                         : singer->iconAnimated;
    if (ImageAnimate* animation = own ? own.Get() : face ? face->object->Get<ImageAnimate>() : nullptr) {
        if (!moving.empty() && animation->spriteList != moving) animation->UpdateSpriteList(moving);
    } else if (face && still) face->picture = still;
    if (part && singer->isCustomHealthBarColor) part->color = singer->healthBarColor;
}

static bool AreAlike(Color a, Color b) { return Vec3{a.r - b.r, a.g - b.g, a.b - b.b}.Length() < alike; }

void HealthBar::ShowShare(float share) {
    if (fillImage) ChangeTo(fillImage.Get(), fillImage->fillAmount, 1 - share, barTime);
    if (iconSlider) {
        Slider* slider = iconSlider.Get();
        Animate(slider, barTime,
                [slider, from = slider->value, share](float t) { slider->Set(std::lerp(from, share, t)); });
    }
}

void HealthBar::UpdateBar() {
    const float share = Share();
    ShowShare(share);
    if (txtHealth) txtHealth->text = std::to_string(int(currentHealth));

    const MapData* stage = GameController::THIS ? GameController::THIS->mapData.Get() : nullptr;
    if (!stage) return;
    ShowSinger(stage->CurrentMyPlayer(), share, myIcon, myIconAnimate, myHealthImage);
    ShowSinger(stage->CurrentOpPlayer(), 1 - share, opIcon, opIconAnimate, opHealthImage);
    if (myHealthImage && opHealthImage && AreAlike(myHealthImage->color, opHealthImage->color))
        opHealthImage->color = opHealthImage->color * shade;
}

REGISTER(HealthBar)

}
