#pragma once
#include "game/tools/beatmap_convert/grid_beatmap.h"
#include "game/tools/beatmap_convert/osu_file_beatmap.h"

// Lays the hit objects of an osu! beatmap on the grid: circles become taps, sliders and spinners holds. What
// can't be laid there throws, and tells the line.
namespace turnsong::GridBeatmapBuilder {

GridBeatmap Build(const std::filesystem::path& file, bool withHitObjects = true);
GridBeatmap Build(OsuFileBeatmap);

}
