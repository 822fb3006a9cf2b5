#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// A rule of those who name animations after pictures: which names mean the target.
struct MappingKey {
    std::string key = "idle"; // words that a name must contain, with commas between them
    std::string notKey;       // words that it must not contain
    std::string mappingKey;   // the target

    // The case of letters and blanks around words make no difference.
    bool MatchesAll(const std::string& name) const;
    bool MatchesFirst(const std::string& name) const; // the first word of `key` is enough

    FIELDS(MappingKey, NoBase, key, notKey, mappingKey)
};

}
