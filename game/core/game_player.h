#pragma once
#include "engine/base/record.h"
#include <string>

namespace turnsong {
using namespace engine;

// A player on the leaderboards. The player's id is public, so it isn't used for anything else. A new GamePlayer stands
// for the player of this device.
class GamePlayer {
public:
    GamePlayer();
    virtual ~GamePlayer() = default;

    virtual std::string PlayerId() const { return playerId; }
    virtual std::string AvatarId() const { return avatarId; }
    void SetName(const std::string& shown) { name = shown; }
    virtual std::string Name() const; // for the player of this device, always the current name
    bool IsMainPlayer() const;

protected:
    std::string name, playerId, gamePackageId, avatarId;

    FIELDS(GamePlayer, NoBase, name, playerId, gamePackageId, avatarId)
};

}
