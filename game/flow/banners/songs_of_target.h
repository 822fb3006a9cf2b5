#pragma once
#include "game/catalogue/song.h"

namespace turnsong {

// Banners name their target by the id of a mod or a week. Both functions search all songs, whatever the game mode.
SongPtr FirstSongOf(const std::string& modOrWeekId);                 // null if there is none
void AimAt(const std::string& page, const std::string& modOrWeekId); // selects what the next page of the hub shows

}
