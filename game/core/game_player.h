#pragma once
#include "engine/base/record.h"
#include <string>

namespace turnsong {
using namespace engine;

// A player as the leaderboards know him, by an id that is good for nothing else. A new record is that of whoever holds this
// device.
class GamePlayer {
public:
    GamePlayer();
    virtual ~GamePlayer() = default;

    virtual std::string PlayerId() const { return playerId; }
    virtual std::string AvatarId() const { return avatarId; }
    void SetName(const std::string& shown) { name = shown; }
    virtual std::string Name() const; // the player's own follows what he calls himself now
    bool IsMainPlayer() const;

protected:
    std::string name, playerId, gamePackageId, avatarId;

    FIELDS(GamePlayer, NoBase, name, playerId, gamePackageId, avatarId)
};

}
