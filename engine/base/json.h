#pragma once
#include "engine/base/register.h"
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Records as JSON. Includes no JSON library: that would cost a second in every file.
namespace engine {

// How texts in a file become things and assets. In plain data there are none.
struct Names {
    std::function<Thing*(const std::string& name, bool (*fits)(Thing&))> link;
    std::function<AssetPtr(const std::string& path, const Type& wanted)> asset;
    std::function<std::string(const Type&, void* record)> fault; // of a record that was read; none is ""
    std::string place; // of the text, after which assets are named that stand in it
};

// Sets the fields that the text names and leaves the others. Tells what was wrong, each fault with its place
// ("/steps/1: is no number"); a strict reading also minds keys that are no fields.
std::vector<std::string> ReadJson(std::string_view text, const Type&, void* record, const Names& = {},
                                  bool isStrict = false);
std::string WriteJson(const Type&, const void* record, bool isIndented = false);

template<class T> std::vector<std::string> ReadJson(std::string_view text, T& record) {
    return ReadJson(text, TypeOf<T>(), BeginOf(record));
}
template<class T> std::string WriteJson(const T& record, bool isIndented = false) {
    return WriteJson(TypeOf<T>(), BeginOf(record), isIndented);
}

}
