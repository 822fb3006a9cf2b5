#pragma once
// For source files only, as it includes the JSON library.
#include "engine/base/json_tree.h"
#include "game/catalogue/chart_reader.h"

// How the JSON files of songs are read: charts and their events come from many hands, so values may be written in more
// than one way. What is no list or object where one belongs is thrown as a ChartError.
namespace turnsong::SongJson {
using namespace engine;

constexpr int NEVER = 999'999; // seconds, steps or beats: the end of a span that stays open

Json Parse(std::string_view text);

inline const Json missing;
const Json& Find(const Json& object, const char* key); // `missing` when it isn't there
const Json& At(const Json::array_t& list, std::size_t index);
const Json::array_t& ListIn(const Json& value, const char* what); // empty for a missing one
void ExpectObject(const Json& value, const char* what);

// Numbers may be texts, and whatever is no number is 0.
double ReadDouble(const Json& value);
int ReadInt(const Json& value);
float ReadSeconds(const Json& value, double unitsPerSecond = 1); // never outside all time
bool ReadBool(const Json& value);                                // any number reads true, 0 included

}
