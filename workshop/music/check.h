#pragma once

#include "workshop/music/score.h"

#include <iosfwd>

namespace music {

// Prints how each chart of the songs plays, and what is wrong with it. True when nothing is.
bool CheckCharts(const std::vector<Piece>& songs, std::ostream& out);

} // namespace music
