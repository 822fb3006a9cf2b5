#include "workshop/music/wave_file.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <string>

namespace music {

namespace {

void Put(std::string& bytes, uint32_t value, int count) {
    for (int i = 0; i < count; ++i) bytes += char(value >> (8 * i) & 255);
}

} // namespace

void WriteWave(const std::filesystem::path& path, const Track& track) {
    constexpr uint32_t channels = 2, width = 2;
    const auto size = uint32_t(track.Length() * channels * width);

    std::string bytes;
    bytes.reserve(size + 44);
    bytes += "RIFF";
    Put(bytes, size + 36, 4);
    bytes += "WAVEfmt ";
    Put(bytes, 16, 4);
    Put(bytes, 1, 2); // plain samples
    Put(bytes, channels, 2);
    Put(bytes, sampleRate, 4);
    Put(bytes, sampleRate * channels * width, 4);
    Put(bytes, channels * width, 2);
    Put(bytes, width * 8, 2);
    bytes += "data";
    Put(bytes, size, 4);
    for (size_t i = 0; i < track.Length(); ++i) {
        for (const float sample : {track.left[i], track.right[i]}) {
            Put(bytes, uint32_t(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)), width);
        }
    }
    std::ofstream out(path, std::ios::binary);
    if (!out.write(bytes.data(), std::streamsize(bytes.size())) || !out.flush()) {
        throw std::runtime_error("can't write " + path.string());
    }
}

} // namespace music
