#pragma once

#include "workshop/music/signal.h"

#include <filesystem>

namespace music {

// 16 bit, with two channels or one. Both throw std::runtime_error when the file can't be written.
void WriteWave(const std::filesystem::path& path, const Track& track);
void WriteWave(const std::filesystem::path& path, const std::vector<float>& samples);

} // namespace music
