#include "game/screens/home/select_player_avatar_popup.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/storage_registry.h"

namespace turnsong {

namespace {

constexpr Color chosen{1, 0.85f, 0.34f}, other{1, 1, 1}; // on its cream that is the colour of lamps

const std::vector<std::shared_ptr<Picture>>& Avatars() { return TheLevel().songData->CharacterIcons(); }

// That of the first one when the player has chosen none, or one that is gone.
int IndexOfOwn() {
    const std::string id = StorageRegistry::Instance().GetPlayerStorage().GetPlayerAvatarId();
    const auto own = std::ranges::find(Avatars(), id, &Picture::name);
    return own == Avatars().end() ? 0 : int(own - Avatars().begin());
}

void TakeAvatar(const std::string& id) {
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerAvatarId(id);
    AdsManager::ShowAdsAndLoading(true, [](bool) {}, [] {});
}

}

void PlayerAvatarItem::SetInfo(const std::string& itsId, std::shared_ptr<Picture> icon, bool isSelected) {
    id = itsId;
    avatarImg->picture = std::move(icon);
    UpdateState(isSelected);
}

void PlayerAvatarItem::UpdateState(bool isSelected) {
    selectButton->object->SetActive(!isSelected);
    borderImg->color = isSelected ? chosen : other;
}

void SelectPlayerAvatarPopup::Start() {
    const int own = IndexOfOwn();
    for (int i = 0; i < int(Avatars().size()); ++i) {
        const auto& icon = Avatars()[std::size_t(i)];
        auto& cell = *Instantiate(*item->object, listAvatarsContainer.Get())->Get<PlayerAvatarItem>();
        cell.SetInfo(icon->name, icon, i == own);
        cell.selectButton->onClick.Add(this, [this, &cell] { SelectAvatar(cell); });
        if (i == own) selectedItem = &cell;
    }
}

void SelectPlayerAvatarPopup::SelectAvatar(PlayerAvatarItem& cell) {
    TakeAvatar(cell.id);
    if (selectedItem) selectedItem->UpdateState(false);
    cell.UpdateState(true);
    selectedItem = &cell;
    if (imgAvatar) imgAvatar->picture = cell.avatarImg->picture;
    object->SetActive(false);
}

void NormalPlayerUI::Start() {
    for (const auto& icon : Avatars()) dropdownAvatar->options.push_back({.picture = icon});
    dropdownAvatar->value = IndexOfOwn();
    dropdownAvatar->Show();
    dropdownAvatar->onChanged.Add(this, [this] {
        const std::string name = Avatars()[std::size_t(dropdownAvatar->value)]->name;
        DebugLog::Log("UpdateAvatar {}", name);
        TakeAvatar(name);
    });
}

REGISTER(PlayerAvatarItem)
REGISTER(SelectPlayerAvatarPopup)
REGISTER(NormalPlayerUI)

}
