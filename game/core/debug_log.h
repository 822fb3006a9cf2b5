#pragma once
#include "engine/base/log.h"

// Lines for testers: they reach the log only in debug mode, marked "[DEBUG] ". Patterns are filled as by LogInfo.
namespace turnsong::DebugLog {

inline bool isOn = false; // by the settings screen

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
