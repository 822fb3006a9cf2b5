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

// One song of the catalogue. The lists of the game share its records, so a change is seen everywhere.
class Song : public Asset {
public:
    std::string id;               // unique; part of stored keys and of file names
    std::string fileId;           // of its chart and music, when that isn't `id`
    std::string songName, singer; // the singer is the opponent
    std::string modId, modName;   // the group of weeks that it belongs to, if any
    int week = 1;                 // numbered by LevelController
    std::string weekId;

    std::shared_ptr<Picture> myCharacterIcon, opCharacterIcon;

    float speedMultipleEasy = 1, speedMultiple = 1, speedMultipleHard = 1, speedMultipleHell = 1;
    float startTime = 0, endTime = 0; // seconds of the music; an end of 0 is the music's own
    bool hasVocal = true;             // voices are a track of their own
    bool hasSongData = true;
    bool isDataSwap = false;              // the chart has the sides the other way round
    int specialMaxPPBonus = 0, maxPP = 0; // a `maxPP` of 0 is worked out from the run

    bool isSelectBackground = true; // its stage can be chosen for other songs
    bool isIncludeInBuild = true;   // else the stage is downloaded
    bool hasNoteUpMode = true;
    bool isFreePlayOnly = false;

    int numCoinBonusEasy = -1, numCoinBonusNormal = -1; // -1: the usual
    int numCoinBonusHard = -1, numCoinBonusHell = -1;
    SongUnlockType unlockType = SongUnlockType::BY_ADS;
    int numCoinUnlock = -1;                                      // -1: the usual price
    std::optional<std::pair<SongUnlockType, int>> authoredPrice; // where LevelController has set another one
    bool unlock = false;                                         // no ads are needed
    bool IsOnline = false;                                       // `costAds` counts instead of the usual number of ads
    int costAds = 0;

    SongType songType = SongType::NORMAL;
    std::string songAdsUrl;

    SongUrlCollection songUrlCollection;
    std::string StartAnimationObjectId; // an object in the downloaded stage that opens the song
    float bundleFileSize = 0;           // megabytes of the download
    std::string createdDate;            // "2026-12-31T00:00:00Z"

    std::string songNameUnicode, singerUnicode; // without accents, for the search

    Song() = default;
    Song(std::string id, std::string fileId, std::string songName, std::string singer, bool unlock, bool IsOnline,
         bool hasSongData, bool hasVocal);
    Song(const Song&); // what a play needs; prices, mod and rewards stay with the original

    void UpdateSearchNames();
    std::string BuildDisplayName() const; // for lists that developers read

    std::string GetFileId() const { return fileId.empty() ? id : fileId; }
    std::string GetInstFileName() const { return GetFileId() + (hasVocal ? "_Inst" : ""); }
    std::string GetVoicesFileName() const { return GetFileId() + (hasVocal ? "_Voices" : ""); }
    std::string ModOrWeekId() const { return modId.empty() ? weekId : modId; }
    Date CreatedDate() const; // the earliest date when there is none

    float GetSpeedMultiple(DifficultMode) const;
    int GetCoinBonus(DifficultMode) const; // may be -1
    int GetCoinPrice() const;

    // The stage's file, for the difficulty that is played
    std::string GetMapAssetName() const;                // of the object within it
    std::string GetMapAssetPath(DifficultMode) const;   // of a stage that ships with the game
    std::string GetLocalAssetPath(DifficultMode) const; // of a downloaded one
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

using SongPtr = std::shared_ptr<Song>;

}
