#include "game/flow/player_name_popup.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/storage_registry.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

constexpr std::size_t minLetters = 4, maxLetters = 15;

// Keeps what the player typed last time, unless the name has been changed elsewhere since then.
void PlayerNamePopup::Enable() {
    const PlayerStorage& player = StorageRegistry::Instance().GetPlayerStorage();
    const std::string name = player.HasPlayerName() ? player.GetPlayerName() : "";
    if (std::exchange(savedName, name) != name) nameField->Set(name);
    nameField->Focus(true);
}

void PlayerNamePopup::Start() {
    nameField->onChanged.Add(this, [this] { SanitizeName(); });
}

// Allows only plain letters, digits and spaces, so Jörg becomes "Jorg". A "_" would break the keys of leaderboards, in
// which it separates the name from other values.
void PlayerNamePopup::SanitizeName() {
    std::string name = RemoveAccents(nameField->text);
    std::erase_if(name, [](char letter) { return letter != ' ' && !std::isalnum(static_cast<unsigned char>(letter)); });
    name.resize(std::min(name.size(), maxLetters));
    nameField->Set(name);
}

void PlayerNamePopup::SaveName() {
    const std::string name = nameField->text;
    if (name.size() < minLetters || Trim(name).empty())
        return ToastManager::Instance().showToast(Translate("Player name must be from 4 to 15 characters long"));
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName(name);
    object->SetActive(false);
    ChangePlayerNameEvent.Invoke(name);
}

REGISTER(PlayerNamePopup)

}
