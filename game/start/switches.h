#pragma once
#include "game/core/game_mode.h"
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

namespace turnsong {

// What ./play was told: ./play --help
struct Switches {
    explicit Switches(const std::vector<std::string>& words); // throws what is wrong with them

    struct Tap {
        double second;
        std::string part; // of the screen: the name of its object, or the end of its path
    };

    std::string scene, song, language;
    std::optional<GameMode> mode; // that the song is played in; none: the story
    DifficultMode difficulty = DifficultMode::normal;
    std::filesystem::path data;
    std::uint64_t seed = 0;
    int width = 540, height = 960;
    bool isSizeGiven = false;
    bool isHeadless = false;
    bool drawsFrames = false, usesOpenGl = false; // without a window
    bool isDebug = false;                         // with testers' tools
    std::vector<double> pictures;                 // seconds
    std::vector<Tap> taps;
};

}
