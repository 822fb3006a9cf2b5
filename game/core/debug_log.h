#pragma once
#include "engine/base/log.h"

// Log messages for testers, written only in debug mode, after "[DEBUG] ". Patterns work as in LogInfo.
namespace turnsong::DebugLog {

inline bool isOn = false; // switched by the settings screen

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
