#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace turnsong {

// The kinds of items that a player can unlock and use. The values are the prefixes of their stored keys.
namespace ItemKind {
inline constexpr const char* SINGER = ""; // the player's singer
inline constexpr const char* COMPANION = "GF-";
inline constexpr const char* OPPONENT = "OP-";
inline constexpr const char* NOTES = "NOTE-";
inline constexpr const char* STAGE = "MAP-";  // its ids are song ids
inline constexpr const char* MUSIC = "SONG-"; // its ids are song ids
inline constexpr const char* HEALTH_BAR = "healthbar-";
inline constexpr const char* TOUCH_EFFECT = "toucheffect-";
inline constexpr const char* COMBO_TEXT = "combotext-";
inline constexpr const char* COUNT_DOWN = "countdown-";
}

struct ResourceFamily {
    std::string_view prefix;
    std::string_view name;
    std::string_view defaultId; // id of the item that every player has from the start
};

inline constexpr ResourceFamily RESOURCE_FAMILIES[] = {
    {"", "BF character", "default-bf"},
    {ItemKind::COMPANION, "GF character", "default-gf"},
    {ItemKind::OPPONENT, "OP character", "default-op"},
    {ItemKind::NOTES, "note theme", "default-note"},
    {ItemKind::STAGE, "custom map", "default-map"},
    {ItemKind::MUSIC, "custom song", "default-song"},
    {ItemKind::HEALTH_BAR, "health bar", "default-health-bar"},
    {ItemKind::TOUCH_EFFECT, "touch effect", "default-touch-effect"},
    {ItemKind::COMBO_TEXT, "combotext", "default-combo-text"},
    {ItemKind::COUNT_DOWN, "count down start game", "default-count-down-start-game"},
};

std::string DefaultId(std::string_view prefix); // "" if there is no such family

// Sets the function from which ResourceIds gets the ids of a family. The code that loads the family's collection does
// this. Without such a function, ResourceIds returns an empty list.
void RegisterResourceList(const std::string& prefix, std::function<std::vector<std::string>()> ids);
std::vector<std::string> ResourceIds(const std::string& prefix);

}
