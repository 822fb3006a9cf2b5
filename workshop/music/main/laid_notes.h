#pragma once

#include "engine/base/record.h"
#include "workshop/music/chart.h"

#include <filesystem>

namespace music {

// Extra notes of a song that aren't sung, for example some that the player must not hit. `beats` says when they come.
// The song's stage decides what notes with this tag look like and do.
struct LaidNotes {
    std::string song, tag;
    std::vector<double> beats;

    FIELDS(LaidNotes, engine::NoBase, song, tag, beats)
};

// Throws std::runtime_error if the file is faulty, for example if a beat is after the end of its song.
std::vector<LaidNotes> ReadLaidNotes(const std::filesystem::path& file, const std::vector<Piece>&);

// Adds the notes to the chart, each on a free lane: if there are several, the one where another note is nearest. A note
// without a free lane is left out, and easy charts get none.
void Lay(const std::vector<LaidNotes>&, Chart&);

} // namespace music
