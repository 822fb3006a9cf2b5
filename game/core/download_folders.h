#pragma once
#include <string>

// Folders with downloads, in the player's data folder. "Clear downloads" in the settings deletes all except UNFINISHED.
namespace turnsong::DownloadFolders {

inline constexpr const char* CATALOGUES = "Cached";
inline constexpr const char* SONGS = "bundles";                    // stages with their music and charts
inline constexpr const char* COSMETICS = "Files";                  // cosmetic items and their collections, by URL
inline constexpr const char* PICTURES = "Fetched";                 // pictures and single charts
inline constexpr const char* BANNERS = "CloudBannerImage";         // pictures, by the banner's id
inline constexpr const char* SINGERS = "characters/gif-downloads"; // GIFs, by URL
inline constexpr const char* UNFINISHED = "Downloading";           // files are moved from here when they are complete

std::string Clear(); // returns the folders that can't be deleted, or ""

}
