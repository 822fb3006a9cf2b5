#pragma once
#include <string>

// Where the things lie that the game has fetched, in the player's data folder. "Clear downloads" in the settings empties
// all of it.
namespace turnsong::FetchedFiles {

inline constexpr const char* CATALOGUES = "Cached";
inline constexpr const char* SONGS = "bundles";    // stages with their music and charts
inline constexpr const char* THINGS = "Files";     // by address: collections of things to wear, and what is in them
inline constexpr const char* PICTURES = "Fetched"; // and single charts
inline constexpr const char* BANNERS = "CloudBannerImage";         // pictures, by the banner's id
inline constexpr const char* SINGERS = "characters/gif-downloads"; // pictures that move, by address
inline constexpr const char* ON_THEIR_WAY = "Downloading";

std::string Clear(); // what can't be deleted, or ""

}
