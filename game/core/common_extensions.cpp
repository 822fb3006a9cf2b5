#include "game/core/common_extensions.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/store/files.h"
#include "game/core/mode_table.h"
#include <algorithm>

namespace turnsong::CommonExtensions {

namespace {

template<class T> bool CompareAny(CompareMode mode, T a, T b) {
    switch (mode) {
    case CompareMode::LESS_THAN: return a < b;
    case CompareMode::MORE_THAN: return a > b;
    default: return a == b;
    }
}

}

bool Compare(CompareMode mode, int a, int b) { return CompareAny(mode, a, b); }
bool Compare(CompareMode mode, float a, float b) { return CompareAny(mode, a, b); }

std::string GetOperatorText(CompareMode mode, const std::string& color) {
    const char* sign = mode == CompareMode::LESS_THAN ? "<" : mode == CompareMode::MORE_THAN ? ">" : "=";
    return color.empty() ? sign : Format("<color={}>{}</color>", color, sign);
}

std::string GetOperatorWords(CompareMode mode) {
    return mode == CompareMode::LESS_THAN ? "less than" : mode == CompareMode::MORE_THAN ? "more than" : "equal";
}

std::string ToOrdinal(int n) {
    if (n <= 0) throw std::invalid_argument(Format("number {} is invalid order", n));
    const bool isTeen = n / 10 % 10 == 1;
    const int last = isTeen ? 0 : n % 10;
    return std::to_string(n) + (last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th");
}

std::string GetDescription(GameMode mode) { return ModeOf(mode).title; }

std::string GetDifficultyName(DifficultMode difficulty) {
    const std::string name = NameOf(difficulty);
    return name.empty() || difficulty == DifficultMode::normal ? "" : "-" + name;
}

std::string DateToText(Date date) { return StoreDate(date); }

std::string FormatCountdown(Date::duration time) {
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time).count();
    const std::string clock = Format("{:00}:{:00}:{:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    return seconds < 24 * 3600 ? clock : Format("{:00}d - {}", seconds / (24 * 3600), clock);
}

std::vector<std::string> SplitIds(std::string_view ids) {
    std::vector<std::string> all;
    for (std::string_view id : Split(ids, ","))
        if (!id.empty()) all.emplace_back(id);
    return all;
}

std::string JoinIds(const std::vector<std::string>& ids) {
    std::string all;
    for (const std::string& id : ids) all += (all.empty() ? "" : ",") + id;
    return all;
}

std::string RemoveInvalidFileChars(const std::string& text) {
    std::string kept;
    for (char c : text) {
        const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
        if (isLetter || (c >= '0' && c <= '9') || c == '_' || c == '.') kept += c;
    }
    return kept;
}

std::string GetCachePathForUrl(const std::string& address, const std::string& folder) {
    const std::string url = Replace(address, " ", "%20");
    const std::size_t scheme = url.find("://");
    const std::size_t host = scheme == url.npos ? url.size() : scheme + 3;
    const std::size_t path = std::min(url.find_first_of("/?#", host), url.size());
    const std::size_t end = std::min(url.find_first_of("?#", path), url.size());
    const auto clean = [&](std::size_t from, std::size_t to, std::string_view removed) {
        std::string kept = url.substr(from, to - from);
        std::erase_if(kept, [&](char c) { return removed.find(c) != removed.npos; });
        return kept;
    };
    const std::string cleanHost = clean(host, path, "@$%^*&'()<>#\t\r\n");
    if (cleanHost.empty() || !IsPlainName(cleanHost.substr(0, cleanHost.find(':')))) {
        LogError("no web address - {}", address);
        return "";
    }
    return folder + "/" + cleanHost + clean(path, end, "@$%^*&'()<>.#\t\r\n");
}

}
