#include "engine/device/analytics.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/store/files.h"

namespace engine {

void Analytics::Note(const std::string& name, double value) {
    events.push_back({name, value});
    if (kept.is_open()) kept << Format("{} {} {}", StoreDate(The<Clock>().UtcNow()), name, value) << std::endl;
}

void Analytics::KeepEvents(const std::filesystem::path& file) { kept.open(file); }

void Analytics::LoadValues(const std::filesystem::path& jsonFile) {
    isReady = true;
    if (!std::filesystem::exists(jsonFile)) return;
    Json all;
    try {
        all = ParseJson(ReadFile(jsonFile));
    } catch (const std::exception& error) {
        return LogError("{}: {}", jsonFile.string(), error.what());
    }
    if (!all.is_object()) return LogError("{}: is no list of named values", jsonFile.string());
    for (const auto& [key, value] : all.items()) {
        if (value.is_string()) SetValue(key, value.get<std::string>());
        else if (value.is_number()) SetValue(key, value.dump());
        else LogError("{}: /{}: is neither text nor number", jsonFile.string(), key);
    }
}

std::optional<std::string> Analytics::Value(const std::string& key) const {
    const auto found = values.find(key);
    if (found == values.end()) return {};
    return found->second;
}

}
