#pragma once
#include "game/catalogue/song.h"

namespace turnsong {

// Banners name their target by the id of a mod or a week. Both functions search all songs, whatever the game mode.
SongPtr FirstSongOf(const std::string& modOrWeekId); // null if there is none
// Selects the week or mod that a page of the hub shows when it opens.
void SelectForPage(const std::string& page, const std::string& modOrWeekId);

}
