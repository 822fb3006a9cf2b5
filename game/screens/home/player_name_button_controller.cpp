#include "game/screens/home/player_name_button_controller.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/storage_registry.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

// Updates the name and the avatar, which may have been changed on another screen.
void PlayerNameButtonController::Enable() {
    const PlayerStorage& player = StorageRegistry::Instance().GetPlayerStorage();
    playerName->text = player.HasPlayerName() ? player.GetPlayerName() : Translate("Your name?");
    if (playerAvatarImg) playerAvatarImg->picture = TheLevel().songData->GetCharacterIcon(player.GetPlayerAvatarId());
}

void PlayerNameButtonController::Start() {
    playerNamePopup->ChangePlayerNameEvent.Add(this, [this](const std::string& name) { playerName->text = name; });
}

REGISTER(PlayerNameButtonController)

}
