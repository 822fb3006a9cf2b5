#pragma once
#include "engine/base/log.h"

// Log messages for testers. They begin with "[DEBUG] ", and are only written in debug mode. Patterns work as in
// LogInfo.
namespace turnsong::DebugLog {

inline bool isOn = false; // set by --debug and the settings screen; PlayerDataStore::IsDebugMode is the same variable

template<class... T> void Write(engine::Log::Level level, std::string_view pattern, const T&... values) {
    if (isOn) WriteLog(level, "[DEBUG] " + engine::Format(pattern, values...));
}
template<class... T> void Log(std::string_view pattern, const T&... values) {
    Write(engine::Log::Info, pattern, values...);
}
template<class... T> void LogWarning(std::string_view pattern, const T&... values) {
    Write(engine::Log::Warning, pattern, values...);
}
template<class... T> void LogError(std::string_view pattern, const T&... values) {
    Write(engine::Log::Error, pattern, values...);
}

}
