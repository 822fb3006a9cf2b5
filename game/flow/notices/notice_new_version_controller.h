#pragma once
#include "engine/base/signal.h"
#include "game/catalogue/song.h"

namespace turnsong {

// Offers the player a newer version of the game, which has more songs of a week.
class NoticeNewVersionController {
public:
    static bool HasNewVersionOfWeek(const std::string& weekId);
    static bool HasNewVersionOfSong(const Song& song) { return HasNewVersionOfWeek(song.weekId); }

    // Calls `goOn` immediately if there is no newer version or no song, otherwise when the player closes the dialog.
    static void CheckAndShowNewGameVersionPopup(const SongPtr&, const std::string& newGameUrl, const Callback<>& goOn);
};

}
