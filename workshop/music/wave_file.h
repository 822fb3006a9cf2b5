#pragma once

#include "workshop/music/signal.h"

#include <filesystem>

namespace music {

// Write 16-bit WAV files, the first with two channels, the second with one. Both throw std::runtime_error if the file
// can't be written.
void WriteWave(const std::filesystem::path& path, const Track& track);
void WriteWave(const std::filesystem::path& path, const std::vector<float>& samples);

} // namespace music
