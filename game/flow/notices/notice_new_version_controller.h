#pragma once
#include "engine/base/signal.h"
#include "game/catalogue/song.h"

namespace turnsong {

// Offers the player a newer version of the game that has more of a song's week. There is none yet: who asks goes on
// at once.
class NoticeNewVersionController {
public:
    static void CheckAndShowNewGameVersionPopup(const SongPtr&, const std::string& newGameUrl, const Callback<>& goOn) {
        goOn();
    }
};

}
