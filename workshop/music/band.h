#pragma once

#include "workshop/music/score.h"
#include "workshop/music/singer.h"

namespace music {

// A rendered piece. All tracks start together and are equally long. Songs have the voices of each side in a track of
// its own, so that another singer can replace one side. Other pieces only have `music`, with everything in it.
struct Recording {
    Track music, opponent, player;
};

// Renders a piece. A loop can be repeated without a gap.
Recording Play(const Piece& piece, const Choir& choir);

} // namespace music
