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
    std::string_view usualId; // of what everybody has at the start
};

inline constexpr ResourceFamily RESOURCE_FAMILIES[] = {
    {"", "BF character", "default-bf"},    // the player's
    {"GF-", "GF character", "default-gf"}, // the companion's
    {"OP-", "OP character", "default-op"}, // the opponent's
    {"NOTE-", "note theme", "default-note"},
    {"MAP-", "custom map", "default-map"},    // by song id
    {"SONG-", "custom song", "default-song"}, // by song id
    {"healthbar-", "health bar", "default-health-bar"},
    {"toucheffect-", "touch effect", "default-touch-effect"},
    {"combotext-", "combotext", "default-combo-text"},
    {"countdown-", "count down start game", "default-count-down-start-game"},
};

std::string UsualId(std::string_view prefix); // "": there is no such family

// Whoever loads the collection of a family tells here how to list the ids in it. One that nobody told has none.
void KnowResources(const std::string& prefix, std::function<std::vector<std::string>()> ids);
std::vector<std::string> ResourceIds(const std::string& prefix);

}
