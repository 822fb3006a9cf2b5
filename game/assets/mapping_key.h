#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// A rule that replaces names, for importers of sprite sheets. It applies to names that contain certain words.
struct MappingKey {
    std::string key = "idle"; // words that a name must contain, separated by commas
    std::string notKey;       // words that it must not contain
    std::string mappingKey;   // the new name

    // Both ignore case, and spaces around words.
    bool MatchesAll(const std::string& name) const;
    bool MatchesFirst(const std::string& name) const; // the first word of `key` is enough

    FIELDS(MappingKey, NoBase, key, notKey, mappingKey)
};

}
