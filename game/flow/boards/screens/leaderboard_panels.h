#pragma once
#include "engine/scene/component.h"
#include "game/flow/boards/leaderboard_client.h"

namespace turnsong {

// A panel with the best players of one song. There are no such boards yet, so nobody offers them.
class SongLeaderboardController : public Component {
public:
    static bool IsSongLeaderboardEnable() { return LeaderboardClient::IsSongLeaderboardEnable(); }
    static constexpr auto AvailableGameModes = LeaderboardClient::AvailableGameModes;

    void Show(SongPtr) {}

    FIELDS(SongLeaderboardController, Component)
};

// A panel with the players who have the most performance points. It fills itself when it is switched on.
class PlayerPPRankingController : public Component {
    FIELDS(PlayerPPRankingController, Component)
};

}
