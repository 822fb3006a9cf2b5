#include "game/tools/beatmap_convert/grid_beatmap.h"

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    try {
        turnsong::GridBeatmap::ReadJson({bytes, size}).Describe();
    } catch (const std::exception&) {
    }
    return 0;
}
