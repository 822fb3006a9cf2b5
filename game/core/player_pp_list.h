#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

struct PlayerPPData {
    std::string songId;
    int pp = 0;

    FIELDS(PlayerPPData, NoBase, songId, pp)
};

// A player's best songs by performance points, as they are stored.
struct ListPlayerPPData {
    std::vector<PlayerPPData> listPlayerPP; // the best first, each song once

    static ListPlayerPPData Read(const std::string& stored); // empty if it can't be read
    bool Enter(const std::string& songId, int pp);           // returns whether the list has changed

    FIELDS(ListPlayerPPData, NoBase, listPlayerPP)
};

}
