#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace turnsong {

// The kinds of things that a player unlocks and puts to use, told apart by how their stored keys begin.
namespace ThingKind {
inline constexpr const char* SINGER = ""; // the player's
inline constexpr const char* COMPANION = "GF-";
inline constexpr const char* OPPONENT = "OP-";
inline constexpr const char* NOTES = "NOTE-";
inline constexpr const char* STAGE = "MAP-";  // by song id
inline constexpr const char* MUSIC = "SONG-"; // by song id
inline constexpr const char* HEALTH_BAR = "healthbar-";
inline constexpr const char* TOUCH_EFFECT = "toucheffect-";
inline constexpr const char* COMBO_TEXT = "combotext-";
inline constexpr const char* COUNT_DOWN = "countdown-";
}

struct ResourceFamily {
    std::string_view prefix;
    std::string_view name;
    std::string_view usualId; // of what everybody has at the start
};

inline constexpr ResourceFamily RESOURCE_FAMILIES[] = {
    {"", "BF character", "default-bf"},
    {ThingKind::COMPANION, "GF character", "default-gf"},
    {ThingKind::OPPONENT, "OP character", "default-op"},
    {ThingKind::NOTES, "note theme", "default-note"},
    {ThingKind::STAGE, "custom map", "default-map"},
    {ThingKind::MUSIC, "custom song", "default-song"},
    {ThingKind::HEALTH_BAR, "health bar", "default-health-bar"},
    {ThingKind::TOUCH_EFFECT, "touch effect", "default-touch-effect"},
    {ThingKind::COMBO_TEXT, "combotext", "default-combo-text"},
    {ThingKind::COUNT_DOWN, "count down start game", "default-count-down-start-game"},
};

std::string UsualId(std::string_view prefix); // "": there is no such family

// Whoever loads the collection of a family tells here how to list the ids in it. One that nobody told has none.
void KnowResources(const std::string& prefix, std::function<std::vector<std::string>()> ids);
std::vector<std::string> ResourceIds(const std::string& prefix);

}
