#pragma once

#include "engine/base/record.h"
#include "workshop/music/chart.h"

#include <filesystem>

namespace music {

// What a stage lays on the lanes beside the notes that are sung, such as lures that bite: for each song the notes' tag,
// and the beats at which they come. What they look like and do is the stage's business.
struct LaidNotes {
    std::string song, tag;
    std::vector<double> beats;

    FIELDS(LaidNotes, engine::NoBase, song, tag, beats)
};

// Throws what is wrong with them: a beat that their song doesn't have, say.
std::vector<LaidNotes> ReadLaidNotes(const std::filesystem::path& file, const std::vector<Piece>&);

// Each comes on the free lane that is nearest to being played, or not at all. Beginners are left in peace.
void Lay(const std::vector<LaidNotes>&, Chart&);

} // namespace music
