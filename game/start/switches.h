#pragma once
#include "game/core/game_mode.h"
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

namespace turnsong {

// The command-line options of ./play; see ./play --help
struct Switches {
    explicit Switches(const std::vector<std::string>& words); // throws if an option is invalid

    struct Tap {
        double second;
        std::string part; // what to tap: the name of an object, or the end of its path
    };

    std::string scene, song, language;
    std::optional<GameMode> mode; // the song's game mode; empty for the story mode
    DifficultMode difficulty = DifficultMode::normal;
    std::filesystem::path data;
    std::uint64_t seed = 0;
    int width = 540, height = 960;
    bool isSizeGiven = false;
    bool isHeadless = false;
    bool drawsFrames = false, usesOpenGl = false; // only for runs without a window
    bool isDebug = false;                         // shows the testers' tools
    std::vector<double> pictures;                 // seconds at which to take a screenshot
    std::vector<Tap> taps;
};

}
