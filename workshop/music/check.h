#pragma once

#include "workshop/music/band.h"

#include <iosfwd>

namespace music {

// Both print measurements of the songs and what is wrong with them. They return true if nothing is wrong.
bool CheckCharts(const std::vector<Piece>& songs, std::ostream& out);
bool CheckSound(const Piece& song, const Recording& recording, std::ostream& out);

} // namespace music
