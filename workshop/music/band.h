#pragma once

#include "workshop/music/score.h"
#include "workshop/music/singer.h"

namespace music {

// A piece as it sounds. All tracks are equally long and begin together. Only songs have voices apart, those of each side
// by themselves, so that somebody else can sing one of them.
struct Recording {
    Track music, opponent, player;
};

// Plays a piece. A loop goes on at its beginning without a seam.
Recording Play(const Piece& piece, const Choir& choir);

} // namespace music
