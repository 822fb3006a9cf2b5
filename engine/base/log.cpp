#include "engine/base/log.h"
#include <algorithm>
#include <cstdio>

namespace engine {

constexpr std::size_t MAX_LINES = 10000;

void Log::Write(Level level, std::string text) {
    if (lines.size() >= MAX_LINES) lines.erase(lines.begin(), lines.begin() + MAX_LINES / 2);
    lines.push_back({level, std::move(text)});
    if (onLine) onLine(lines.back());
}

bool Log::Has(std::string_view part) const {
    return std::ranges::any_of(lines, [&](const Line& line) { return line.text.find(part) != std::string::npos; });
}

void WriteLog(Log::Level level, std::string text) {
    if (IsProvided<Log>()) The<Log>().Write(level, std::move(text));
    else std::fprintf(stderr, "%s\n", text.c_str());
}

}
