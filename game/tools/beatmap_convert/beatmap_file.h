#pragma once
#include <filesystem>
#include <string>

namespace turnsong {

// Returns the whole file. Throws if it can't be read or is far larger than any beatmap.
std::string ReadBeatmapFile(const std::filesystem::path& file);

}
