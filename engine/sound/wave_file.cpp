#include "engine/sound/wave_file.h"
#include <bit>
#include <stdexcept>

namespace engine {

static_assert(std::endian::native == std::endian::little, "a WAV file begins with the low byte");

WaveFile::WaveFile(const std::string& path, int rate) : file(path, std::ios::binary), rate(rate) {
    if (!file) throw std::runtime_error("the sound can't be recorded to " + path);
    WriteHeader();
}

// The sizes in the header are only known now.
WaveFile::~WaveFile() {
    file.seekp(0);
    WriteHeader();
}

void WaveFile::Add(std::span<const std::int16_t> samples) {
    file.write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size_bytes()));
    size += std::uint32_t(samples.size_bytes());
}

void WaveFile::WriteHeader() {
    const auto number = [&](std::uint32_t value, int bytes) {
        file.write(reinterpret_cast<const char*>(&value), bytes);
    };
    file << "RIFF";
    number(size + 36, 4);
    file << "WAVEfmt ";
    number(16, 4); // bytes of this part
    number(1, 2);  // format: uncompressed
    number(2, 2);  // channels
    number(std::uint32_t(rate), 4);
    number(std::uint32_t(rate) * 4, 4); // bytes a second
    number(4, 2);                       // bytes per sample, for both channels
    number(16, 2);                      // bits a sample
    file << "data";
    number(size, 4);
}

}
