#include "game/tools/beatmap_convert/beatmap_file.h"
#include "engine/store/files.h"
#include <stdexcept>

namespace turnsong {

constexpr std::uintmax_t MAX_BEATMAP_BYTES = 32 << 20;

std::string ReadBeatmapFile(const std::filesystem::path& file) {
    const std::filesystem::path place = std::filesystem::absolute(file);
    std::error_code none;
    const std::uintmax_t size = std::filesystem::file_size(place, none);
    if (!none && size > MAX_BEATMAP_BYTES) throw std::runtime_error("the file is too large for a beatmap");
    const auto text = engine::Files(place.parent_path()).Read(place.filename().string());
    if (!text) throw std::runtime_error("the file can't be read");
    return *text;
}

}
