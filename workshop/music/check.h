#pragma once

#include "workshop/music/band.h"

#include <iosfwd>

namespace music {

// Print how each song plays and sounds, and what is wrong with it. True when nothing is.
bool CheckCharts(const std::vector<Piece>& songs, std::ostream& out);
bool CheckSound(const Piece& song, const Recording& recording, std::ostream& out);

} // namespace music
