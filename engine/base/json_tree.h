#pragma once
// For source files only, because in a header the JSON library would add a second to the compile time of every file.
#include "engine/base/json.h"
#include <nlohmann/json.hpp>

namespace engine {

using Json = nlohmann::ordered_json;

// Throws if the text isn't JSON, or is nested so deeply that reading it recursively could overflow the stack.
Json ParseJson(std::string_view text);

// Like ReadJson, from a tree that was parsed already.
std::vector<std::string> ReadTree(const Json&, const Type&, void* record, const JsonContext& = {},
                                  bool isStrict = false);

}
