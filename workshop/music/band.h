#pragma once

#include "workshop/music/score.h"
#include "workshop/music/singer.h"

namespace music {

// A piece as it sounds. Both tracks are equally long and begin together; only songs have voices apart.
struct Recording {
    Track music, voices;
};

// Plays a piece. A loop goes on at its beginning without a seam.
Recording Play(const Piece& piece, const Choir& choir);

} // namespace music
