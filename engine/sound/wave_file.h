#pragma once
#include <cstdint>
#include <fstream>
#include <span>
#include <string>

namespace engine {

// A WAV file that grows while the game plays.
class WaveFile {
public:
    explicit WaveFile(const std::string& path, int rate);
    ~WaveFile();
    void Add(std::span<const std::int16_t> samples);

private:
    void WriteHeader();

    std::ofstream file;
    int rate;
    std::uint32_t size = 0; // bytes
};

}
