#include "game/tools/beatmap_convert/grid_beatmap_builder.h"
#include "game/tools/beatmap_convert/osu_file_parser.h"

using namespace turnsong;

// Every file must become a beatmap or throw std::runtime_error.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    OsuFileBeatmap beatmap;
    try {
        OsuFileParser(beatmap).Parse({bytes, size});
        GridBeatmapBuilder::Build(std::move(beatmap)).Describe();
    } catch (const std::runtime_error&) {
    }
    return 0;
}
