#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace turnsong {

// The kinds of things that a player unlocks and puts to use, told apart by how their stored keys begin.
struct ResourceFamily {
    std::string_view prefix;
    std::string_view name;
};

inline constexpr ResourceFamily RESOURCE_FAMILIES[] = {
    {"", "BF character"},     // the player's
    {"GF-", "GF character"},  // the companion's
    {"OP-", "OP character"},  // the opponent's
    {"NOTE-", "note theme"},  // by theme id
    {"MAP-", "custom map"},   // by song id
    {"SONG-", "custom song"}, // by song id
    {"healthbar-", "health bar"}, {"toucheffect-", "touch effect"},
    {"combotext-", "combotext"},  {"countdown-", "count down start game"},
};

// Whoever loads the collection of a family tells here how to list the ids in it. One that nobody told has none.
void KnowResources(const std::string& prefix, std::function<std::vector<std::string>()> ids);
std::vector<std::string> ResourceIds(const std::string& prefix);

}
