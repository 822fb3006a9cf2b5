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
    bool songFolder = false;                     // each conversion gets a new folder of its own
    std::function<void(int percent)> onProgress; // of the hit sounds
};

// Turns an osu! beatmap into a chart of ours, with its hit sounds as the voices if wanted.
class BeatmapChartConverter {
public:
    // Reads the beatmap. What can't be read throws, and tells the line.
    BeatmapChartConverter(const std::filesystem::path& beatmapPath, std::filesystem::path outputFolder);

    // Gives the chart's file. If anything fails it throws, and there is no new chart. Beside the chart
    // belongs the song's music, which stays to be put there.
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
