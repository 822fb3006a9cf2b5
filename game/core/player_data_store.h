#pragma once
#include "engine/base/clock.h"
#include "engine/base/math.h"
#include "game/core/backup_data.h"
#include "game/core/game_mode.h"
#include <array>
#include <string>
#include <vector>

namespace turnsong {

// All that the player has earned, counted and chosen, kept in the settings store. What was never written reads as its
// default. Unlocks, ads watched and high scores also honour older keys; only new ones are written.
class PlayerDataStore {
public:
    // ---- flags of this run of the game, never stored
    static inline bool IsDebugMode = false;         // switched on in the settings screen
    static inline bool IsNewSession = true;         // until the home screen has counted this run
    static inline bool IsFirstTutorialPlay = false; // the first run ever, sent straight into the tutorial
    static inline bool IsFreeRevivalUsed = false;
    static inline bool IsLoginBonusPopupShown = false;
    static void ResetFlags(); // as at the start of the game

    // ---- coins; a balance may go below 0, so callers look before they spend
    static int GetCoins();
    static void SetCoins(int coins);
    static void AddCoins(int amount);
    static void SpendCoins(int amount);

    // ---- songs
    // One that only ads could lock is open while songs cost no ads.
    template<class Song> static bool IsSongUnlocked(GameMode mode, const Song& song) {
        using Type = decltype(song.unlockType);
        const bool isLockedByAds = song.unlockType == Type::ALL || song.unlockType == Type::BY_ADS;
        return (isLockedByAds && AreSongsFreeOfAds()) || HasSongUnlock(mode, song.id);
    }
    static bool IsSongIdUnlocked(GameMode mode, const std::string& songId);
    static void SetSongUnlocked(GameMode mode, const std::string& songId, int value);
    static int GetSongAdsWatched(GameMode mode, const std::string& songId);
    static void SetSongAdsWatched(GameMode mode, const std::string& songId, int count);
    static bool IsSongFavorite(GameMode mode, const std::string& songId);
    static void SetSongFavorite(GameMode mode, const std::string& songId, int value);
    static bool IsSongOptionUnlocked(GameMode mode, const std::string& songId);
    static void SetSongOptionUnlocked(GameMode mode, const std::string& songId, int value);

    // ---- the character test's own songs and characters
    static bool IsCharacterTestSongUnlocked(const std::string& songId, const std::string& characterId);
    static void SetCharacterTestSongUnlocked(const std::string& songId, const std::string& characterId, int value);
    static int GetCharacterTestSongAdsWatched(const std::string& songId, const std::string& characterId);
    static void SetCharacterTestSongAdsWatched(const std::string& songId, const std::string& characterId, int count);
    static bool IsCharacterUnlocked(const std::string& characterId);
    static void SetCharacterUnlocked(const std::string& characterId, bool isUnlocked);

    // ---- high scores, of a song, a week ("week-" + id) or a whole mode ("mode-story", "disk")
    static int GetHighScore(GameMode mode, const std::string& scoreKey);
    static bool SetHighScoreIfHigher(GameMode mode, const std::string& scoreKey, int score);
    static bool IsHighScoreConverted();
    static void SetHighScoreConverted(bool isConverted);

    // ---- story weeks
    static bool IsWeekUnlocked(GameMode mode, const std::string& weekId);
    static void SetWeekUnlocked(GameMode mode, const std::string& weekId, int value);
    static bool IsWeekCompleted(GameMode mode, const std::string& weekId);
    static void SetWeekCompleted(GameMode mode, const std::string& weekId, int value);

    // ---- cosmetics; the prefix tells the kind: see resource_families.h
    static bool IsResourceUnlocked(const std::string& prefix, const std::string& id);
    static void SetResourceUnlocked(const std::string& prefix, const std::string& id, int value);
    static std::string GetResourceUnlockKey(const std::string& prefix, const std::string& id);
    // A note key is a note skin's id, or for one of its notes the id + "_" + its number.
    static Color GetNoteColor(const std::string& noteKey);
    static void SetNoteColor(const std::string& noteKey, Color color);              // without its alpha
    static std::array<std::string, 3> GetNoteColorKeys(const std::string& noteKey); // red, green, blue
    static std::string GetCurrentGunId();
    static void SetCurrentGunId(const std::string& gunId);
    static int GetPlayerExp();

    // ---- gacha, login bonus and week events
    static int GetGachaItemCount(const std::string& itemId);
    static void SetGachaItemCount(const std::string& itemId, int count);
    static void AddGachaItems(const std::string& itemId, int delta);
    static bool IsGachaShown(const std::string& gachaId);
    static void SetGachaShown(const std::string& gachaId, int value);
    static int GetLoginDayCount(const std::string& bonusId);
    static void SetLoginDayCount(const std::string& bonusId, int count);
    static bool IsLoginBonusDayClaimed(const std::string& bonusId, int day);
    static void SetLoginBonusDayClaimed(const std::string& bonusId, int day, int value);
    static bool IsEventRewardReceived(const std::string& eventId, const std::string& weekId);
    static void SetEventRewardReceived(const std::string& eventId, const std::string& weekId, int value);

    // ---- dates of the game clock. Never, and what can't be read, is Date()
    static Date GetLastLoginDate(); // days begin at midnight
    static void SetLastLoginDate(Date day);
    static Date GetAdAccumulateResetDate();
    static void SetAdAccumulateResetDate(Date day);
    static Date GetMoreCoinResetDate();
    static void SetMoreCoinResetDate(Date day);
    static Date GetLastRateGameShowTime();
    static void SetLastRateGameShowTime(Date time);
    static Date GetLastTimeOutGame(); // when a banner led the player away
    static void SetLastTimeOutGame(Date time);

    // ---- counters
    static int GetPlayGameCount(); // runs of the game that reached the home screen
    static void SetPlayGameCount(int count);
    static void IncreasePlayGameCount();
    static int GetPlaySongCount(); // song runs begun
    static void SetPlaySongCount(int count);
    static void IncreasePlaySongCount();
    static int GetAdAccumulateAdCount(); // ads towards the next reward
    static void SetAdAccumulateAdCount(int count);
    static int GetAdAccumulateRewardsToday();
    static void SetAdAccumulateRewardsToday(int count);
    static int GetMoreCoinByAdsToday();
    static void SetMoreCoinByAdsToday(int count);

    // ---- last answers of the leaderboards, as JSON, and where the catalogues came from
    static std::string GetCachedTotalPPList();
    static void SetCachedTotalPPList(const std::string& json);
    static std::string GetCachedSongPPList(const std::string& boardKey);
    static void SetCachedSongPPList(const std::string& boardKey, const std::string& json);
    static std::string GetCachedPlayerPPList();
    static void SetCachedPlayerPPList(const std::string& json);
    static std::string GetDownloadedSongDataUrl();
    static void SetDownloadedSongDataUrl(const std::string& url);
    static std::string GetDownloadedSongDataAdsUrl();
    static void SetDownloadedSongDataAdsUrl(const std::string& url);

    // ---- switches of remote configuration. They read as on, the addresses as empty, whatever is stored
    static bool IsRemoteConfigEnabled() { return true; }
    static void SetRemoteConfigEnabled(bool isEnabled);
    static bool IsRemoteSongDataLoadEnabled() { return true; }
    static void SetRemoteSongDataLoadEnabled(bool isEnabled);
    static bool IsRemoteCharacterCloudUrlEnabled() { return true; }
    static void SetRemoteCharacterCloudUrlEnabled(bool isEnabled);
    static std::string GetDebugSongDataUrl() { return ""; }
    static void SetDebugSongDataUrl(const std::string& url);
    static std::string GetDebugSongDataBackupUrl() { return ""; }

    // ---- other markers
    static Date::duration GetDebugTimeOffset();
    static void SetDebugTimeOffset(Date::duration offset); // 0 removes it
    static bool CheckAndStoreAppVersion();                 // false in the first run of each version
    static std::string GetCountryCode();
    static void SetCountryCode(const std::string& code);
    static bool IsLatencyDialogShown();
    static void SetLatencyDialogShown(bool isShown);

    // What the cloud backup keeps of all this: unlocks, high scores and weeks of the current song list, and
    // the coins. An entry for each key, stored or not.
    static std::vector<BackupData> GetBackupData();

    static std::string GetLegacySongKey(GameMode mode, const std::string& songId);
    static std::string GetLegacyHighScoreKey(GameMode mode, const std::string& scoreKey);

private:
    static bool AreSongsFreeOfAds();
    static bool HasSongUnlock(GameMode mode, const std::string& songId);
};

}
