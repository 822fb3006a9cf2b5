#pragma once
#include "engine/base/service.h"
#include "engine/base/text.h"
#include <functional>
#include <string>
#include <vector>

namespace engine {

// Messages for the developers. As long as no Log is provided, they go to standard error.
class Log {
public:
    enum Level { Info, Warning, Error };
    struct Line {
        Level level;
        std::string text;
    };

    std::vector<Line> lines; // newest last; the older half is dropped when there are too many
    std::function<void(const Line&)> onLine;

    void Write(Level level, std::string text);
    bool Has(std::string_view part) const;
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
