#include "game/modes/powerups/lucky_item.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include "engine/sound/sound.h"
#include "game/core/objects/parts.h"
#include "game/gameplay/run/game_controller.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

REGISTER(LuckyItemInfo)
REGISTER(LuckyItem)
REGISTER(LuckyItemController)
REGISTER(LuckyItems)

constexpr float pulseScale = 0.7f, pulseTime = 0.2f; // pulse of a caught item: largest scale, and seconds to reach it
constexpr float slotHeight = 1.3f;                   // height of one place beside the health bar, in units

// ---- one item

void LuckyItem::Init(const LuckyItemInfo& itsInfo) {
    info = itsInfo;
    state = State::Waiting;
    slot = -1;
    The<Tweens>().Kill(object);
    object->scale = {1, 1, 1};
    if (txtGives) txtGives->text = info.scoreBoostRate > 0 ? "x" + ShowNumber(1 + info.scoreBoostRate) : "";
    if (txtGives) txtGives->object->SetActive(false);
    Switch(shield, false);
    Switch(hint, true);
    object->SetActive(true);
    OnAppear();
}

void LuckyItem::OnActivate() {
    if (!IsStarted()) return;
    state = State::Working;
    timeStartActivating = The<Clock>().Real();
    The<Tweens>().Kill(object);
    Switch(hint, false);
    if (txtGives) txtGives->object->SetActive(true);
    Switch(shield, info.isNotLoseHPWhenMissNote || info.isNotLoseHpWhenTouchWrong);
    AudioManager2::Instance().PlaySFX(activateSoundEff);
    OnCaught();
}

bool LuckyItem::IsActivating() const {
    return state == State::Working && The<Clock>().Real() < timeStartActivating + info.timeActivating;
}

bool LuckyItem::IsTouched(Vec2 touch) const {
    const Vec3 place = object->WorldPosition();
    return std::abs(touch.x - place.x) <= offsetTouch.x && std::abs(touch.y - place.y) <= offsetTouch.y;
}

void LuckyItem::Step() {
    if (state == State::Working && !IsActivating()) End();
}

void LuckyItem::End() {
    state = State::Gone;
    slot = -1;
    The<Tweens>().Kill(object);
    object->SetActive(false);
}

Vec3 LuckyItem::PlaceBesideBar() {
    if (slot < 0) slot = object->NeedAbove<LuckyItems>().FreeSlot();
    const Box bar = GameController::THIS->healthBar->object->Need<RectArea>().World();
    return {bar.max.x + besideBar.x, bar.Center().y + besideBar.y - float(slot) * slotHeight, 0};
}

void LuckyItem::ShrinkThenPulse(float seconds) {
    ScaleTo(*object, {smallScale, smallScale, 1}, seconds).OnDone(this, [this] {
        ScaleTo(*object, {pulseScale, pulseScale, 1}, pulseTime).SetLoops(-1, true);
    });
}

// ---- the items of a kind

void LuckyItemController::GenerateItem() {
    if (!CanGenerateItem()) return;
    ++numberItemGenerated;
    FreeItem().Init(itemInfo);
}

bool LuckyItemController::CanGenerateItem() const {
    if (itemInfo.numberItemMax != -1 && numberItemGenerated >= itemInfo.numberItemMax) return false;
    return The<Random>().Range(0, 100) < GetProbabilityActive();
}

LuckyItem& LuckyItemController::FreeItem() {
    for (const auto& item : luckyItems)
        if (item->IsFree()) return *item;
    luckyItems.push_back(Instantiate(*itemInfo.itemTemplate->object, object)->Get<LuckyItem>());
    return *luckyItems.back();
}

// ---- all items

void LuckyItems::GenerateLuckyItem(LuckyItemType type) {
    for (const auto& controller : luckyItemsController)
        if (controller->itemInfo.type == type) return controller->GenerateItem();
}

std::vector<LuckyItem*> LuckyItems::Items(bool (LuckyItem::*are)() const) const {
    std::vector<LuckyItem*> items;
    for (const auto& controller : luckyItemsController)
        for (const auto& item : controller->AllLuckyItems())
            if ((item.Get()->*are)()) items.push_back(item.Get());
    return items;
}

// If the touch hits several items, catches the lowest one, or the highest if notes rise. At equal height, the first in
// the list wins.
bool LuckyItems::HandleTouch(Vec2 touch, bool isNoteDownToUp) {
    auto items = Items(&LuckyItem::IsStarted);
    std::erase_if(items, [&](const LuckyItem* item) { return !item->IsTouched(touch); });
    if (items.empty()) return false;
    const auto first = std::ranges::min_element(items, {}, [&](const LuckyItem* item) {
        return isNoteDownToUp ? -item->object->WorldPosition().y : item->object->WorldPosition().y;
    });
    (*first)->OnActivate();
    return true;
}

float LuckyItems::GetScoreBoost() const {
    float boost = 1;
    for (const LuckyItem* item : Items(&LuckyItem::IsActivating)) boost += item->Info().scoreBoostRate;
    return boost;
}

bool LuckyItems::IsNotLoseHpWhenTouchWrong() const {
    return std::ranges::any_of(Items(&LuckyItem::IsActivating),
                               [](const LuckyItem* item) { return item->Info().isNotLoseHpWhenTouchWrong; });
}

bool LuckyItems::IsNotLoseHpWhenMissNote() const {
    return std::ranges::any_of(Items(&LuckyItem::IsActivating),
                               [](const LuckyItem* item) { return item->Info().isNotLoseHPWhenMissNote; });
}

int LuckyItems::FreeSlot() const {
    const auto items = Items(&LuckyItem::IsBesideBar);
    int slot = 0;
    while (std::ranges::any_of(items, [&](const LuckyItem* item) { return item->Slot() == slot; })) ++slot;
    return slot;
}

}
