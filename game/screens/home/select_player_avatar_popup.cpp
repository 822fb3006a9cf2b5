#include "game/screens/home/select_player_avatar_popup.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/storage_registry.h"

namespace turnsong {

namespace {

constexpr Color chosen{1, 0.85f, 0.34f}, other{1, 1, 1}; // tints of the cream border; `chosen` makes it yellow

const std::vector<std::shared_ptr<Picture>>& Avatars() { return TheLevel().songData->CharacterIcons(); }

// Returns the avatar that the player has chosen. If there is none, or it no longer exists, returns the first one.
std::shared_ptr<Picture> OwnAvatar() {
    return TheLevel().songData->GetCharacterIcon(StorageRegistry::Instance().GetPlayerStorage().GetPlayerAvatarId());
}

void TakeAvatar(const std::string& id) {
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerAvatarId(id);
    AdsManager::ShowAdsAndLoading(true, [](bool) {}, [] {});
}

}

void PlayerAvatarItem::SetInfo(const std::string& itsId, std::shared_ptr<Picture> icon) {
    id = itsId;
    avatarImg->picture = std::move(icon);
}

void PlayerAvatarItem::UpdateState(bool isSelected) {
    selectButton->object->SetActive(!isSelected);
    borderImg->color = isSelected ? chosen : other;
}

// Marks the current avatar, which may have been chosen on another screen.
void SelectPlayerAvatarPopup::Enable() {
    const auto own = OwnAvatar();
    for (PlayerAvatarItem* cell : listAvatarsContainer->GetAllBelow<PlayerAvatarItem>())
        cell->UpdateState(own && cell->id == own->name);
}

void SelectPlayerAvatarPopup::Start() {
    for (const auto& icon : Avatars()) {
        auto& cell = Instantiate(*item->object, listAvatarsContainer.Get())->Need<PlayerAvatarItem>();
        cell.SetInfo(icon->name, icon);
        cell.selectButton->onClick.Add(this, [this, &cell] { SelectAvatar(cell); });
    }
    Enable();
}

void SelectPlayerAvatarPopup::SelectAvatar(const PlayerAvatarItem& cell) {
    TakeAvatar(cell.id);
    if (imgAvatar) imgAvatar->picture = cell.avatarImg->picture;
    object->SetActive(false);
}

void NormalPlayerUI::Enable() {
    auto& options = dropdownAvatar->options;
    options.clear();
    for (const auto& icon : Avatars()) options.push_back({.picture = icon});
    const auto own = std::ranges::find(options, OwnAvatar(), &DropdownOption::picture);
    dropdownAvatar->value = int(own - options.begin());
    dropdownAvatar->Show();
}

void NormalPlayerUI::Start() {
    dropdownAvatar->onChanged.Add(this, [this] {
        const std::string name = dropdownAvatar->options[std::size_t(dropdownAvatar->value)].picture->name;
        DebugLog::Log("UpdateAvatar {}", name);
        TakeAvatar(name);
    });
}

REGISTER(PlayerAvatarItem)
REGISTER(SelectPlayerAvatarPopup)
REGISTER(NormalPlayerUI)

}
