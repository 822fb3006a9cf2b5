#pragma once
#include "engine/base/log.h"
#include "engine/store/files.h"
#include <cmath>
#include <exception>
#include <stdlib.h>

namespace turnsong {

// A temporary folder for the duration of a test, and a log that the test can read.
struct NewFolder {
    engine::TemporaryFolder path;
    engine::Log log;
    engine::Provide<engine::Log> provide{log};

    std::filesystem::path Write(const std::string& name, std::string_view text) const {
        engine::Files(path).Write(name, text);
        return path / name;
    }
    std::string Read(const std::string& name) const { return engine::Files(path).Read(name).value_or("missing"); }
    std::vector<std::string> List(const std::string& name = "") const { return engine::Files(path).List(name); }
};

constexpr int RATE = 8000; // samples a second

// The bytes of a WAV file with a single tone.
inline std::string Tone(float seconds, float loudness) {
    const int samples = int(seconds * RATE);
    std::string bytes = "RIFF....WAVEfmt ";
    const auto number = [&](int value, int size) {
        for (int i = 0; i < size; ++i) bytes += char(value >> 8 * i);
    };
    for (const auto& [value, size] : {std::pair(16, 4), {1, 2}, {1, 2}, {RATE, 4}, {2 * RATE, 4}, {2, 2}, {16, 2}})
        number(value, size);
    bytes += "data";
    number(2 * samples, 4);
    for (int i = 0; i < samples; ++i) number(int(loudness * 32000 * std::sin(i * 0.5)), 2);
    return bytes;
}

// Runs an action and returns the message of its exception; "" if it throws none.
template<class Action> std::string ErrorOf(const Action& action) {
    try {
        action();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

}
