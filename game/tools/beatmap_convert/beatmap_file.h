#pragma once
#include <filesystem>
#include <string>

namespace turnsong {

// The whole file. Throws when it can't be read or is far larger than any beatmap.
std::string ReadBeatmapFile(const std::filesystem::path& file);

}
