#pragma once
#include <cstdint>
#include <random>

namespace engine {

// The game's random numbers. Runs with the same seed are the same.
class Random {
public:
    explicit Random(std::uint64_t seed = 1) : source(seed) {}

    void Seed(std::uint64_t seed) { source.seed(seed); }
    float Unit() { return float(source() >> 40) / float(1 << 24); } // from 0, below 1
    float Range(float from, float to) { return from + (to - from) * Unit(); }
    int Range(int from, int end) { // from `from`, below `end`
        return end > from ? from + int(source() % std::uint64_t(std::int64_t(end) - from)) : from;
    }

private:
    std::mt19937_64 source;
};

}
