#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

struct PlayerPPData {
    std::string songId;
    int pp = 0;

    FIELDS(PlayerPPData, NoBase, songId, pp)
};

// The performance points of a player, as they are stored.
struct ListPlayerPPData {
    std::vector<PlayerPPData> listPlayerPP; // the best first, each song once

    static ListPlayerPPData Read(const std::string& stored); // empty if it can't be read
    bool Enter(const std::string& songId, int pp);           // returns true if it is the song's best result

    FIELDS(ListPlayerPPData, NoBase, listPlayerPP)
};

}
