#include "game/assets/mapping_key.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include <algorithm>

namespace turnsong {

REGISTER(MappingKey)

namespace {

bool Matches(const MappingKey& rule, const std::string& name, std::size_t maxWords) {
    const std::string lower = ToLower(name);
    const std::string_view within = Trim(lower);
    const auto isWithin = [&](std::string_view word) { return within.find(Trim(word)) != within.npos; };
    const std::string key = ToLower(rule.key), notKey = ToLower(rule.notKey);
    auto words = Split(key, ",");
    words.resize(std::min(words.size(), maxWords));
    return std::ranges::all_of(words, isWithin) &&
           (notKey.empty() || std::ranges::none_of(Split(notKey, ","), isWithin));
}

}

bool MappingKey::MatchesAll(const std::string& name) const { return Matches(*this, name, key.size() + 1); }
bool MappingKey::MatchesFirst(const std::string& name) const { return Matches(*this, name, 1); }

}
