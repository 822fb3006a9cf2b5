#pragma once
#include "engine/scene/component.h"
#include "game/catalogue/song.h"
#include <array>

namespace turnsong {

// A panel with the best players of one song. There are no such boards yet, so nobody offers them.
class SongLeaderboardController : public Component {
public:
    static bool IsSongLeaderboardEnable() { return false; }
    static constexpr std::array AvailableGameModes{GameMode::FreePlay, GameMode::StoryMode};

    void Show(SongPtr) {}

    FIELDS(SongLeaderboardController, Component)
};

// A panel with the players who have the most performance points. It fills itself when it is switched on.
class PlayerPPRankingController : public Component {
    FIELDS(PlayerPPRankingController, Component)
};

}
