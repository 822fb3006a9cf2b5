#pragma once
#include "engine/scene/component.h"

namespace turnsong {
using namespace engine;

// Posts each new best score of a song to its leaderboard. Lives as long as the game.
class SongScorePoster : public Component {
protected:
    void Start() override;

    FIELDS(SongScorePoster, Component)
};

}
