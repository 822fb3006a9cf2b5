#pragma once
#include "engine/base/service.h"
#include "engine/base/text.h"
#include <functional>
#include <string>
#include <vector>

namespace engine {

// What the game has to say to its developers. Without one provided, lines go to standard error.
class Log {
public:
    enum Level { Info, Warning, Error };
    struct Line {
        Level level;
        std::string text;
    };

    std::vector<Line> lines; // the newest last; older ones are dropped in time
    std::function<void(const Line&)> onLine;

    void Write(Level level, std::string text);
    bool Has(std::string_view part) const; // whether a line contains it
};

void WriteLog(Log::Level level, std::string text);

template<class... T> void LogInfo(std::string_view pattern, const T&... values) {
    WriteLog(Log::Info, Format(pattern, values...));
}
template<class... T> void LogWarning(std::string_view pattern, const T&... values) {
    WriteLog(Log::Warning, Format(pattern, values...));
}
template<class... T> void LogError(std::string_view pattern, const T&... values) {
    WriteLog(Log::Error, Format(pattern, values...));
}

}
