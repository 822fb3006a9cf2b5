#pragma once

#include "engine/base/record.h"
#include "workshop/music/chart.h"

#include <filesystem>

namespace music {

// Extra notes that a stage adds to those that are sung, such as lures that bite: for each song their tag, and the beats
// at which they come. The stage defines what they look like and do.
struct LaidNotes {
    std::string song, tag;
    std::vector<double> beats;

    FIELDS(LaidNotes, engine::NoBase, song, tag, beats)
};

// Throws std::runtime_error if they are faulty, for example if a beat is after the end of its song.
std::vector<LaidNotes> ReadLaidNotes(const std::filesystem::path& file, const std::vector<Piece>&);

// Puts each on the free lane with the nearest other note, or leaves it out if no lane is free. Easy charts get none.
void Lay(const std::vector<LaidNotes>&, Chart&);

} // namespace music
