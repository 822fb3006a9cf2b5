#include "game/modes/shooting/weapon_select.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "game/ads/ads_manager.h"
#include "game/core/objects/parts.h"
#include "game/core/stored.h"
#include "game/flow/watch_ad.h"
#include "game/ui/widgets/placement.h"

namespace turnsong {

constexpr Stored<bool, std::string> IsUnlocked{"UnlockWeapon{}"};
constexpr Stored<std::string> InUse{"InUseWeapon"};

// ---- one item

void WeaponSelectCell::UpdateStatus(bool isLocked, bool isSelected, bool isInUse) {
    Switch(gLock, isLocked);
    Switch(gSelect, isSelected);
    Switch(gInUse, isInUse);
}

void WeaponSelectCell::OnClick() { object->NeedAbove<WeaponSelect>().OnCellClick(*this); }

// ---- all items

void WeaponSelect::Open() {
    object->SetActive(true);
    if (current) return;
    for (const std::string& id : listDefault) IsUnlocked.Set(id, true);
    const auto cells = tParentIcon->GetAllBelow<WeaponSelectCell>();
    const auto own = std::ranges::find(cells, InUse(), [](const auto* cell) { return cell->GetId(); });
    OnCellClick(own == cells.end() ? *cells.front() : **own);
    Use();
}

void WeaponSelect::Close() {
    object->SetActive(false);
    AdsManager::ShowAdsThen(false, nullptr);
}

void WeaponSelect::OnCellClick(WeaponSelectCell& cell) {
    current = &cell;
    Hold(*cell.weaponModel);
    UpdateState();
}

void WeaponSelect::Hold(const Object& thing) {
    if (held) held->Destroy();
    const auto* hand = tWeaponShow->GetBelow<PlayerProperty>();
    if (!hand) return LogError("{} has no hand for {}", tWeaponShow->name, thing.name);
    const WeaponProperty& look = thing.Need<WeaponProperty>();
    held = Instantiate(thing, hand->object);
    held->position = hand->offsetPosition + look.offsetPosition;
    held->rotation = look.offsetRotation;
    held->scale = look.offsetScale * (hand->scale * look.scale);
}

void WeaponSelect::UpdateState() {
    for (auto* cell : tParentIcon->GetAllBelow<WeaponSelectCell>())
        cell->UpdateStatus(!IsUnlocked(cell->GetId()), current == cell, InUse() == cell->GetId());
    const bool isLocked = !IsUnlocked(current->GetId());
    gButtonUnlockAds->SetActive(isLocked);
    gButtonUse->SetActive(!isLocked && InUse() != current->GetId());
}

void WeaponSelect::Use() {
    InUse.Set(current->GetId());
    UpdateState();
}

void WeaponSelect::OnPreviewUse() {
    Use();
    The<Analytics>().Note("Game:WeaponSelect:" + current->GetId(), 1);
}

void WeaponSelect::OnPreviewUnlockWithAds() {
    WatchAdFor({this, [this, id = current->GetId()] { Unlock(id); }});
}

void WeaponSelect::Unlock(const std::string& id) {
    IsUnlocked.Set(id, true);
    Use();
    The<Analytics>().Note("Game:WeaponUnlock:" + id, 1);
}

REGISTER(WeaponProperty)
REGISTER(WeaponSelectCell)
REGISTER(WeaponSelect)

}
