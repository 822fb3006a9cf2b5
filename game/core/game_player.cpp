#include "game/core/game_player.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "game/core/storage_registry.h"

namespace turnsong {

static PlayerStorage& Own() { return StorageRegistry::Instance().GetPlayerStorage(); }

GamePlayer::GamePlayer() {
    if (!IsProvided<Settings>() || !IsProvided<Device>()) return; // REGISTER creates an instance before these exist
    name = Own().GetPlayerName();
    playerId = Own().GetBoardPlayerId();
    gamePackageId = The<Device>().packageId;
}

std::string GamePlayer::Name() const { return IsMainPlayer() ? Own().GetPlayerName() : name; }

bool GamePlayer::IsMainPlayer() const { return PlayerId() == Own().GetBoardPlayerId(); }

REGISTER(GamePlayer)

}
