#pragma once
#include "game/catalogue/box_base_data.h"
#include "game/catalogue/bpm_info.h"
#include "game/catalogue/note.h"
#include <memory>
#include <stdexcept>
#include <string_view>
#include <vector>

namespace turnsong {

// What a chart file holds, whoever wrote it: times are finite and in order, tempo and speed are above 0.
struct Chart {
    std::vector<BoxBaseData> notes;    // by start time
    std::vector<BPMInfo> tempoChanges; // spans that follow each other; empty when the tempo never changes
    int bpm = DEFAULT_BPM;
    float offsetSpeed = 0; // added to the scroll speed, in units a second
    int minLength = 0;
    int numNote = 0;                  // how many notes the lane game spawns
    std::shared_ptr<LevelSong> level; // of a section chart
};

// Tells what is wrong with a file that is no chart.
struct ChartError : std::runtime_error {
    using runtime_error::runtime_error;
};

// The game's own format, with keys of two letters or written out. `boxSpeed` is the usual scroll speed.
Chart ReadShortKeyChart(std::string_view text, float boxSpeed);

// The format of sections that other rhythm games use too.
Chart ReadSectionChart(std::string_view text, float boxSpeed);

}
