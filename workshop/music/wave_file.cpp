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

// Writes the channels interleaved.
void Write(const std::filesystem::path& path, const std::vector<const std::vector<float>*>& tracks) {
    constexpr uint32_t width = 2;
    const auto channels = uint32_t(tracks.size());
    const size_t length = tracks[0]->size();
    const auto size = uint32_t(length * channels * width);

    std::string bytes;
    bytes.reserve(size + 44);
    bytes += "RIFF";
    Put(bytes, size + 36, 4);
    bytes += "WAVEfmt ";
    Put(bytes, 16, 4);
    Put(bytes, 1, 2); // uncompressed
    Put(bytes, channels, 2);
    Put(bytes, sampleRate, 4);
    Put(bytes, sampleRate * channels * width, 4);
    Put(bytes, channels * width, 2);
    Put(bytes, width * 8, 2);
    bytes += "data";
    Put(bytes, size, 4);
    for (size_t i = 0; i < length; ++i) {
        for (const std::vector<float>* track : tracks) {
            Put(bytes, uint32_t(std::lround(std::clamp((*track)[i], -1.0f, 1.0f) * 32767)), width);
        }
    }
    std::ofstream out(path, std::ios::binary);
    if (!out.write(bytes.data(), std::streamsize(bytes.size())) || !out.flush()) {
        throw std::runtime_error("can't write " + path.string());
    }
}

} // namespace

void WriteWave(const std::filesystem::path& path, const Track& track) { Write(path, {&track.left, &track.right}); }

void WriteWave(const std::filesystem::path& path, const std::vector<float>& samples) { Write(path, {&samples}); }

} // namespace music
