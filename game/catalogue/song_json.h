#pragma once
// Include this only in source files, because it includes the JSON library.
#include "engine/base/json_tree.h"
#include "game/catalogue/chart_reader.h"

// Helpers that read the JSON files of songs. Charts and events have many authors, so the same value may be written in
// several ways. The functions throw a ChartError if a value should be a list or an object, but isn't.
namespace turnsong::SongJson {
using namespace engine;

constexpr int NEVER = 999'999; // end of a span that lasts until the end of the song, in seconds, steps or beats

Json Parse(std::string_view text);

inline const Json missing;
const Json& Find(const Json& object, const char* key); // `missing` if there is no such key
const Json& At(const Json::array_t& list, std::size_t index);
const Json::array_t& ListIn(const Json& value, const char* what); // an empty list if the value is null
void ExpectObject(const Json& value, const char* what);

// Numbers may be written as texts. Anything else is read as 0.
double ReadDouble(const Json& value);
int ReadInt(const Json& value);
float ReadSeconds(const Json& value, double unitsPerSecond = 1); // clamped to NEVER
bool ReadBool(const Json& value);                                // true for any number, even 0

}
