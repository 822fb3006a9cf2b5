#pragma once
#include "engine/base/asset.h"
#include "engine/base/clock.h"
#include "game/catalogue/song_url.h"
#include <optional>
#include <utility>

namespace engine {
class Picture;
}

namespace turnsong {

enum class SongUnlockType { ALL, BY_ADS, BY_COIN, BY_EVENT }; // ALL: by ads or by coins
NAMED_VALUES(SongUnlockType, ALL, BY_ADS, BY_COIN, BY_EVENT)

enum class SongType { NORMAL, ADS }; // ADS: a row that opens a link
NAMED_VALUES(SongType, NORMAL, ADS)

// One song of the catalogue. Song lists share these objects, so a change is visible in all of them. Only the lists of
// events contain copies.
class Song : public Asset {
public:
    std::string id;               // unique in its week; part of stored keys and of file names
    std::string fileId;           // name of its chart and music files, if it differs from `id`
    std::string songName, singer; // the singer is the opponent
    std::string modId, modName;   // the group of weeks that it belongs to, if any
    int week = 1;                 // numbered by LevelController
    std::string weekId;

    std::shared_ptr<Picture> myCharacterIcon, opCharacterIcon;

    float speedMultipleEasy = 1, speedMultiple = 1, speedMultipleHard = 1, speedMultipleHell = 1;
    float startTime = 0, endTime = 0; // the part of the music to play, in seconds; an end of 0 means until the end
    bool hasVocal = true;             // the voices are a separate audio track
    bool hasSongData = true;
    bool isDataSwap = false; // in the chart, the player's and the opponent's notes are swapped
    // Performance points for a perfect run. If `maxPP` is 0, they are calculated from the chart and the bonus.
    int specialMaxPPBonus = 0, maxPP = 0;

    bool isSelectBackground = true; // its stage can be chosen for other songs
    bool isIncludeInBuild = true;   // otherwise the stage is downloaded
    bool hasNoteUpMode = true;
    bool isFreePlayOnly = false;

    int numCoinBonusEasy = -1, numCoinBonusNormal = -1; // -1 for the default
    int numCoinBonusHard = -1, numCoinBonusHell = -1;
    SongUnlockType unlockType = SongUnlockType::BY_ADS;
    int numCoinUnlock = -1;                                      // price in coins; -1 for the default
    std::optional<std::pair<SongUnlockType, int>> authoredPrice; // original price, if LevelController has set another
    bool unlock = false;   // open from the start, unless only coins or an event unlock it
    bool IsOnline = false; // if true, `costAds` replaces the default number of adverts
    int costAds = 0;

    SongType songType = SongType::NORMAL;
    std::string songAdsUrl;

    SongUrlCollection songUrlCollection;
    std::string StartAnimationObjectId; // a template in the song's download, which is shown before the song
    float bundleFileSize = 0;           // megabytes of the download
    std::string createdDate;            // "2026-12-31"; see ReadMoment

    std::string songNameUnicode, singerUnicode; // without accents; song lists use ForSearch instead

    Song() = default;
    Song(std::string id, std::string fileId, std::string songName, std::string singer, bool unlock, bool IsOnline,
         bool hasSongData, bool hasVocal);
    Song(const Song&); // copies only what is needed to play the song, not its prices, mod and rewards

    void UpdateSearchNames();
    std::string BuildDisplayName() const; // for lists that developers read

    std::string GetFileId() const { return fileId.empty() ? id : fileId; }
    std::string GetInstFileName() const { return GetFileId() + (hasVocal ? "_Inst" : ""); }
    std::string GetVoicesFileName() const { return GetFileId() + (hasVocal ? "_Voices" : ""); }
    std::string ModOrWeekId() const { return modId.empty() ? weekId : modId; }
    Date CreatedDate() const; // Date::min() if there is none

    float GetSpeedMultiple(DifficultMode) const;
    int GetCoinBonus(DifficultMode) const; // -1 for the default
    int GetCoinPrice() const;

    // Names of the stage's files. Without a parameter, for the current difficulty.
    std::string GetMapAssetName() const;                // name of the object in the file
    std::string GetMapAssetPath(DifficultMode) const;   // if the stage ships with the game
    std::string GetLocalAssetPath(DifficultMode) const; // if the stage is downloaded
    std::string AssetUrl() const;
    std::string BackupAssetUrl() const;
    bool NeedToDownloadAsset() const;
    bool HasCachedAsset() const;
    bool IsPlayableOffline() const { return isIncludeInBuild || HasCachedAsset(); }
    bool IsAssetExpired() const;
    void ClearCachedAsset() const;

    // Options that are unlocked once and for all
    bool IsNoteUpUnlocked(GameMode) const;
    void UnlockNoteUp(GameMode) const;
    bool IsSwapCharacterUnlocked() const;
    void UnlockSwapCharacter() const;

    void LogInfo() const;

    inline static const std::string TutorialId = "tutorial";

    FIELDS(Song, Asset, id, fileId, songName, singer, modId, modName, week, weekId, myCharacterIcon, opCharacterIcon,
           speedMultipleEasy, speedMultiple, speedMultipleHard, speedMultipleHell, startTime, endTime, hasVocal,
           hasSongData, isDataSwap, specialMaxPPBonus, maxPP, isSelectBackground, isIncludeInBuild, hasNoteUpMode,
           isFreePlayOnly, numCoinBonusEasy, numCoinBonusNormal, numCoinBonusHard, numCoinBonusHell, unlockType,
           numCoinUnlock, unlock, IsOnline, costAds, songType, songAdsUrl, songUrlCollection, StartAnimationObjectId,
           bundleFileSize, createdDate)
};

using SongPtr = CheckedPtr<Song>;

}
