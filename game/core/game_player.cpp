#include "game/core/game_player.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "game/core/storage_registry.h"

namespace turnsong {

static std::string StoredName() { return StorageRegistry::Instance().GetPlayerStorage().GetPlayerName(); }

GamePlayer::GamePlayer() {
    if (!IsProvided<Settings>() || !IsProvided<Device>()) return; // the sample that tells where the fields lie
    name = StoredName();
    playerId = The<Device>().id;
    gamePackageId = The<Device>().packageId;
}

GamePlayer& GamePlayer::CurrentPlayer() {
    static GamePlayer player;
    return player;
}

std::string GamePlayer::Name() const { return IsMainPlayer() ? StoredName() : name; }

bool GamePlayer::IsMainPlayer() const { return PlayerId() == The<Device>().id; }

REGISTER(GamePlayer)

}
