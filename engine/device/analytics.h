#pragma once
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// Records events, and provides remote values that tune the game. Here both are local files: a log of events, and JSON
// files with the values.
class Analytics {
public:
    struct Event {
        std::string name;
        double value = 0;
    };
    std::vector<Event> events; // all events since the start of the program

    void Note(const std::string& name, double value = 0);
    void KeepEvents(const std::filesystem::path& file); // also writes new events to this file, which is emptied first

    bool IsReady() const { return isReady; } // true once LoadValues was called, even if it found no values
    // Reads a JSON object of texts and numbers. Logs what can't be read.
    void LoadValues(const std::filesystem::path& jsonFile);
    void SetValue(const std::string& key, std::string value) { values[key] = std::move(value); }
    std::optional<std::string> Value(const std::string& key) const;

private:
    std::ofstream kept;
    std::map<std::string, std::string> values;
    bool isReady = false;
};

}
