#pragma once
#include "game/core/game_mode.h"
#include <string>
#include <vector>

namespace turnsong {

// Where the stage of a song can be downloaded for one difficulty.
struct SongUrl {
    DifficultMode difficultMode = DifficultMode::easy;
    std::string assetUrl; // empty if there is none
    std::string backupAssetUrl;

    bool IsValid() const { return !assetUrl.empty(); }

    FIELDS(SongUrl, NoBase, difficultMode, assetUrl, backupAssetUrl)
};

// The download addresses of a song's stage. A difficulty without an address uses the address and the file of normal.
struct SongUrlCollection {
    std::vector<SongUrl> songUrls{
        {DifficultMode::easy}, {DifficultMode::normal}, {DifficultMode::hard}, {DifficultMode::hell}};

    // The URLs are empty if there is nothing to download. The file name and the local path are empty if IsPlainName is
    // false for `songId`. The local path is within the player's data folder.
    std::string GetAssetUrl(DifficultMode) const;
    std::string GetBackupAssetUrl(DifficultMode) const;
    std::string GetAssetFileName(const std::string& songId, DifficultMode) const;
    std::string GetLocalAssetPath(const std::string& songId, DifficultMode) const;

    void DeleteLocalAssets(const std::string& songId) const;

    std::vector<std::string> AllUrls() const; // each once, the backups last

    FIELDS(SongUrlCollection, NoBase, songUrls)

private:
    const SongUrl* Choose(DifficultMode) const;
};

}
