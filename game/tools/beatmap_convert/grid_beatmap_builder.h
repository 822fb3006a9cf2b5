#pragma once
#include "game/tools/beatmap_convert/grid_beatmap.h"
#include "game/tools/beatmap_convert/osu_file_beatmap.h"

// Places the hit objects of an osu! beatmap on the grid: circles become taps, sliders and spinners become holds. Throws
// if an object can't be converted; the message names the line.
namespace turnsong::GridBeatmapBuilder {

GridBeatmap Build(const std::filesystem::path& file, bool withHitObjects = true);
GridBeatmap Build(OsuFileBeatmap);

}
