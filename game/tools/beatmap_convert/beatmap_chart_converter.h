#pragma once
#include "engine/base/random.h"
#include "game/catalogue/note.h"
#include "game/tools/beatmap_convert/grid_beatmap.h"
#include <filesystem>
#include <functional>
#include <string>

namespace turnsong {

struct ConverterOptions {
    std::string player2 = "gf"; // the opponent
    std::string player1 = "bf";
    float speedFactor = 1;
    bool songFolder = false;                     // creates a new folder for each conversion
    std::function<void(int percent)> onProgress; // called while hit sounds are mixed
};

// Converts an osu! beatmap into a chart of this game. The beatmap's hit sounds can become the song's voice track.
class BeatmapChartConverter {
public:
    // Reads the beatmap. Throws if it can't be read; the message names the line.
    BeatmapChartConverter(const std::filesystem::path& beatmapPath, std::filesystem::path outputFolder);

    // Writes the chart and returns its path. If anything fails, this throws and writes no chart. The song's music isn't
    // copied and has to be added by hand.
    std::filesystem::path Convert(const std::string& songName, const std::string& chartName, bool withHitSounds = false,
                                  int peakPercent = 95, const ConverterOptions& = {});

    int ChooseLane(Vec2 position, int hitSound);

    GridBeatmap Beatmap;

private:
    ImportedChart MakeChart(const std::string& songName, const ConverterOptions&);

    std::filesystem::path BeatmapPath;
    std::filesystem::path OutputFolder;
    Random random;
    int lastLane = 0;
};

}
