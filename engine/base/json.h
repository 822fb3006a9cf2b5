#pragma once
#include "engine/base/register.h"
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Reads and writes records, which are instances of classes with FIELDS, as JSON. This header doesn't include the JSON
// library, which would add a second to the compile time of every file.
namespace engine {

// Finds the Things and assets that strings in the JSON refer to. Plain data doesn't need it.
struct JsonContext {
    std::function<Thing*(const std::string& name, bool (*fits)(Thing&))> link;
    std::function<AssetPtr(const std::string& path, const Type& wanted)> asset;
    // Checks a record that was read. Returns what is wrong with it, or "".
    std::function<std::string(const Type&, void* record)> fault;
    std::string place; // file and position of the JSON, such as "maps/harbour/children/2"; used to name assets in it
};

// Sets the fields that the JSON contains, and leaves the others unchanged. Returns all errors, each with its position
// ("/steps/1: is no number"). With isStrict, unknown keys and null values are errors, too.
std::vector<std::string> ReadJson(std::string_view text, const Type&, void* record, const JsonContext& = {},
                                  bool isStrict = false);
std::string WriteJson(const Type&, const void* record, bool isIndented = false);

template<class T> std::vector<std::string> ReadJson(std::string_view text, T& record) {
    return ReadJson(text, TypeOf<T>(), BeginOf(record));
}
template<class T> std::string WriteJson(const T& record, bool isIndented = false) {
    return WriteJson(TypeOf<T>(), BeginOf(record), isIndented);
}

}
