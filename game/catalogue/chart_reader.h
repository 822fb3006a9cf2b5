#pragma once
#include "game/catalogue/box_base_data.h"
#include "game/catalogue/bpm_info.h"
#include "game/catalogue/note.h"
#include <memory>
#include <stdexcept>
#include <string_view>
#include <vector>

namespace turnsong {

// The content of a chart file, in either of the two formats below. Times are finite. Tempos and the scroll speed,
// including `offsetSpeed`, are above 0.
struct Chart {
    std::vector<BoxBaseData> notes;    // sorted by start time
    std::vector<BPMInfo> tempoChanges; // spans that follow each other; empty when the tempo never changes
    int bpm = DEFAULT_BPM;
    float offsetSpeed = 0; // added to the scroll speed, in units a second
    int minLength = 0;
    int numNote = 0;                  // LaneGame stops spawning notes after this many
    std::shared_ptr<LevelSong> level; // all fields of a file in the section format; null for the other format
};

// Thrown for a file that isn't a valid chart; what() says why.
struct ChartError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Reads the game's own format, whose keys are shortened to two characters or written out. `boxSpeed` is the default
// scroll speed.
Chart ReadShortKeyChart(std::string_view text, float boxSpeed);

// Reads the section format, which other rhythm games use, too.
Chart ReadSectionChart(std::string_view text, float boxSpeed);

}
