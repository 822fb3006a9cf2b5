#pragma once
#include "game/catalogue/song.h"

namespace turnsong {

// Banners name what they lead to by a mod or a week, whatever is played now.
SongPtr FirstSongOf(const std::string& modOrWeekId);                 // or none
void AimAt(const std::string& page, const std::string& modOrWeekId); // for the page of the hub that is opened next

}
