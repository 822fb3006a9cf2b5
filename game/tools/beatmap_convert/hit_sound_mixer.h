#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace turnsong {

struct HitSound {
    std::int64_t time = 0; // milliseconds
    std::string sample;    // a file's name
};

namespace HitSoundMixer {

// Mixes hit sounds into an Ogg track with the ffmpeg program, which has to be installed. The track is as long
// as the base audio, of which nothing is heard. `peakPercent` tells how loud it may get. Returns when the
// track is there, else throws and leaves nothing behind.
void MixHitSounds(const std::filesystem::path& baseAudio, const std::vector<HitSound>&,
                  const std::filesystem::path& output, const std::filesystem::path& sampleFolder, int peakPercent,
                  const std::function<void(int percent)>& onProgress = nullptr);

}

}
