#pragma once
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// Notes what happens in the game, and hands out the values that tune it from afar. Here both are files: a log of
// events, and values that ship with the game.
class Analytics {
public:
    struct Event {
        std::string name;
        double value = 0;
    };
    std::vector<Event> events; // of this run

    void Note(const std::string& name, double value = 0);
    void KeepEvents(const std::filesystem::path& file); // a line for each one from now on, instead of what was there

    bool IsReady() const { return isReady; } // the values are there, be there any or not
    // An object of texts and numbers. What can't be read is logged.
    void LoadValues(const std::filesystem::path& jsonFile);
    void SetValue(const std::string& key, std::string value) { values[key] = std::move(value); }
    std::optional<std::string> Value(const std::string& key) const;

private:
    std::ofstream kept;
    std::map<std::string, std::string> values;
    bool isReady = false;
};

}
