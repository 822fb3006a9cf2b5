#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// A rule for naming animations after the images in a sprite sheet: names that match get the name of the target.
struct MappingKey {
    std::string key = "idle"; // words that a name must contain, separated by commas
    std::string notKey;       // words that it must not contain
    std::string mappingKey;   // the name of the target

    // Both ignore case, and spaces around words.
    bool MatchesAll(const std::string& name) const;
    bool MatchesFirst(const std::string& name) const; // the first word of `key` is enough

    FIELDS(MappingKey, NoBase, key, notKey, mappingKey)
};

}
