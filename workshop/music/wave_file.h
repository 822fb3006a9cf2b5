#pragma once

#include "workshop/music/signal.h"

#include <filesystem>

namespace music {

// Stereo, 16 bit. Throws std::runtime_error when it can't be written.
void WriteWave(const std::filesystem::path& path, const Track& track);

} // namespace music
