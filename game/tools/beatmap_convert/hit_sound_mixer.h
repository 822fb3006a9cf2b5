#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace turnsong {

struct HitSound {
    std::int64_t time = 0; // milliseconds
    std::string sample;    // name of a file in the sample folder
};

namespace HitSoundMixer {

// Mixes hit sounds into an Ogg track with the ffmpeg program, which has to be installed. The track is as long as the
// base audio, but doesn't contain it. `peakPercent` is the track's peak volume. If anything fails, this throws and
// leaves no files behind.
void MixHitSounds(const std::filesystem::path& baseAudio, const std::vector<HitSound>&,
                  const std::filesystem::path& output, const std::filesystem::path& sampleFolder, int peakPercent,
                  const std::function<void(int percent)>& onProgress = nullptr);

}

}
