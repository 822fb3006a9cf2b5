#pragma once
#include "game/catalogue/song.h"

namespace turnsong {

// A banner's target is a mod, a week or a wardrobe item, given by its id. Mods and weeks are looked up among all songs,
// whatever the game mode.
SongPtr FirstSongOf(const std::string& targetId); // null if there is none
// Selects the week or mod that a page of the hub shows when it opens.
void SelectForPage(const std::string& page, const std::string& targetId);

}
