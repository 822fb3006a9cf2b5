#pragma once
#include "engine/base/clock.h"
#include "engine/base/math.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/stored.h"
#include <array>
#include <string>
#include <vector>

namespace turnsong {

// The mode under whose name the state of songs is stored. Practice shares unlocks, favourites and scores with free
// play.
struct SongStorageMode : std::string {
    SongStorageMode(GameMode);
};

// The player's progress, counters and choices, in the settings store. To add a value, see stored.h. Unlocks, watched
// ads and high scores are also read from older keys, but only written to new ones.
class PlayerDataStore {
    using Id = std::string;

public:
    // ---- flags of this session (from the start of the app to its end). They are never stored
    static inline bool& IsDebugMode = DebugLog::isOn;
    static inline bool IsNewSession = true;         // until the home screen has counted this session
    static inline bool IsFirstTutorialPlay = false; // during the tutorial song with which the first session ever begins
    static inline bool IsFreeRevivalUsed = false;
    static inline bool IsLoginBonusPopupShown = false;
    static void ResetFlags(); // called when the game starts, and when the player deletes all data

    // ---- coins; nothing prevents a negative balance, so callers have to check it before they spend
    static constexpr Stored<int> GetCoins{"PlayerCoin", &GameConfig::DEFAULT_PLAYER_COIN};
    static constexpr StoredWriter SetCoins{GetCoins};
    static void AddCoins(int amount) { GetCoins.Add(amount); }
    static void SpendCoins(int amount) { GetCoins.Add(-amount); }

    // ---- songs
    static constexpr Stored<int, SongStorageMode, Id> SongUnlock{"unlock_song_{}_{}", Saving::AtOnce};
    static constexpr StoredWriter SetSongUnlocked{SongUnlock};
    static constexpr Stored<int, SongStorageMode, Id> SongAdsWatched{"ads_song_{}_{}", Saving::AtOnce};
    static constexpr StoredWriter SetSongAdsWatched{SongAdsWatched};
    static constexpr Stored<bool, SongStorageMode, Id> IsSongFavorite{"favorite_song_{}_{}", Saving::AtOnce};
    static constexpr StoredWriter SetSongFavorite{IsSongFavorite};
    static constexpr Stored<bool, GameMode, Id> IsSongOptionUnlocked{"SongOption-{}-{}",
                                                                     &GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT};
    static constexpr StoredWriter SetSongOptionUnlocked{IsSongOptionUnlocked};
    static int GetSongAdsWatched(GameMode mode, const std::string& songId);
    static bool IsSongIdUnlocked(GameMode mode, const std::string& songId);
    // Songs that can be unlocked by ads are open while NUMBER_ADS_TO_UNLOCK_SONG is 0.
    template<class Song> static bool IsSongUnlocked(GameMode mode, const Song& song) {
        using Type = decltype(song.unlockType);
        const bool isLockedByAds = song.unlockType == Type::ALL || song.unlockType == Type::BY_ADS;
        return (isLockedByAds && AreSongsFreeOfAds()) || HasSongUnlock(mode, song.id);
    }

    // ---- the character test's own songs and characters
    static constexpr Stored<int, Id, Id> CharacterTestSongUnlock{"unlock_song_CharacterTest_{1}_{0}", Saving::AtOnce};
    static constexpr StoredWriter SetCharacterTestSongUnlocked{CharacterTestSongUnlock};
    static constexpr Stored<int, Id, Id> CharacterTestSongAdsWatched{"ads_song_CharacterTest_{1}_{0}", Saving::AtOnce};
    static constexpr StoredWriter SetCharacterTestSongAdsWatched{CharacterTestSongAdsWatched};
    static bool IsCharacterTestSongUnlocked(const std::string& songId, const std::string& characterId);
    static int GetCharacterTestSongAdsWatched(const std::string& songId, const std::string& characterId);
    static constexpr Stored<bool, Id> IsCharacterUnlocked{"unlock_char_{}", Saving::AtOnce};
    static constexpr StoredWriter SetCharacterUnlocked{IsCharacterUnlocked};

    // ---- keys of older versions, without the name of a mode. Some modes have a prefix before the id instead, see
    // `oldSongKey`
    static constexpr Stored<int, Id> OldSongUnlock{"unlock_song_{}"}, OldHighScore{"high_score_{}"};

    // ---- high scores, of a song, a week ("week-" + id) or a whole mode ("mode-story", "disk")
    static constexpr Stored<int, SongStorageMode, Id> HighScore{"high_score_{}_{}", Saving::AtOnce};
    static int GetHighScore(GameMode mode, const std::string& scoreKey);
    static bool SetHighScoreIfHigher(GameMode mode, const std::string& scoreKey, int score);
    static constexpr Stored<bool> IsHighScoreConverted{"IsConvertHighScoreOldToNew"};
    static constexpr StoredWriter SetHighScoreConverted{IsHighScoreConverted};

    // ---- story weeks
    static constexpr Stored<bool, GameMode, Id> IsWeekUnlocked{"WeekUnlock-{1}-{0}"};
    static constexpr StoredWriter SetWeekUnlocked{IsWeekUnlocked};
    static constexpr Stored<bool, GameMode, Id> IsWeekCompleted{"WeekComplete-{1}-{0}"};
    static constexpr StoredWriter SetWeekCompleted{IsWeekCompleted};

    // ---- cosmetics; the first id is the prefix of their kind, see resource_families.h
    static constexpr Stored<bool, Id, Id> IsResourceUnlocked{"{}UnlockCharacter{}"};
    static constexpr StoredWriter SetResourceUnlocked{IsResourceUnlocked};
    static std::string GetResourceUnlockKey(const std::string& prefix, const std::string& id) {
        return IsResourceUnlocked.Key(prefix, id);
    }
    // The colours of each lane's notes. `noteKey` is the id of the note skin + "_" + the lane, from 0.
    static constexpr Stored<float, Id> NoteRed{"NOTE-Color-R-{}", 1}, NoteGreen{"NOTE-Color-G-{}", 1},
        NoteBlue{"NOTE-Color-B-{}", 1};
    static Color GetNoteColor(const std::string& noteKey);
    static void SetNoteColor(const std::string& noteKey, Color color);              // ignores its alpha
    static std::array<std::string, 3> GetNoteColorKeys(const std::string& noteKey); // red, green, blue
    static constexpr Stored<std::string> GetCurrentGunId{"current_gun_id", &GameConfig::DEFAULT_GUN_ID};
    static constexpr StoredWriter SetCurrentGunId{GetCurrentGunId};
    static constexpr Stored<int> GetPlayerExp{"player_exp"};

    // ---- gacha, login bonus and week events
    static constexpr Stored<int, Id> GetGachaItemCount{"gachaItem_{}"};
    static constexpr StoredWriter SetGachaItemCount{GetGachaItemCount};
    static void AddGachaItems(const std::string& itemId, int delta) { GetGachaItemCount.Add(itemId, delta); }
    static constexpr Stored<bool, Id> IsGachaShown{"show_gacha_{}"};
    static constexpr StoredWriter SetGachaShown{IsGachaShown};
    static constexpr Stored<int, Id> GetLoginDayCount{"login-day-{}"};
    static constexpr StoredWriter SetLoginDayCount{GetLoginDayCount};
    static constexpr Stored<bool, Id, int> IsLoginBonusDayClaimed{"login-bonus-claimed-reward-{}-{}"};
    static constexpr StoredWriter SetLoginBonusDayClaimed{IsLoginBonusDayClaimed};
    static constexpr Stored<bool, Id, Id> IsEventRewardReceived{"EventRewardReceived-{}-{}"};
    static constexpr StoredWriter SetEventRewardReceived{IsEventRewardReceived};

    // ---- dates of the GameClock; Date() means never, or that the stored value can't be read
    static constexpr Stored<Date> GetLastLoginDate{"last-time-login"}; // midnight at the beginning of the day
    static constexpr Stored<Date> GetAdAccumulateResetDate{"LastTimeLoginAdAccumulate"};
    static constexpr Stored<Date> GetMoreCoinResetDate{"lastTimeGetMoreCoin"};
    static void SetLastLoginDate(Date time) { GetLastLoginDate.Set(Midnight(time)); }
    static void SetAdAccumulateResetDate(Date time) { GetAdAccumulateResetDate.Set(Midnight(time)); }
    static void SetMoreCoinResetDate(Date time) { GetMoreCoinResetDate.Set(Midnight(time)); }
    static constexpr Stored<Date> GetLastRateGameShowTime{"last_time_show_rate_game"};
    static constexpr StoredWriter SetLastRateGameShowTime{GetLastRateGameShowTime};
    // When the player left the game by tapping an ad banner during a song. Deleted when they come back.
    static constexpr Stored<Date> GetLastTimeOutGame{"last_time_out_game"};
    static constexpr StoredWriter SetLastTimeOutGame{GetLastTimeOutGame};

    // ---- counters
    static constexpr Stored<int> GetPlayGameCount{"number_time_play_game",
                                                  Saving::AtOnce}; // sessions that reached the home screen
    static constexpr StoredWriter SetPlayGameCount{GetPlayGameCount};
    static void IncreasePlayGameCount() { GetPlayGameCount.Add(1); }
    static constexpr Stored<int> GetPlaySongCount{"number_time_play_song", Saving::AtOnce}; // started runs of songs
    static constexpr StoredWriter SetPlaySongCount{GetPlaySongCount};
    static void IncreasePlaySongCount() { GetPlaySongCount.Add(1); }
    static constexpr Stored<int> GetAdAccumulateAdCount{"NumberAdAccumulateReward"}; // ads today, since the last reward
    static constexpr StoredWriter SetAdAccumulateAdCount{GetAdAccumulateAdCount};
    static constexpr Stored<int> GetAdAccumulateRewardsToday{"NumberTimeReceiveAdAccumulateReward"};
    static constexpr StoredWriter SetAdAccumulateRewardsToday{GetAdAccumulateRewardsToday};
    static constexpr Stored<int> GetMoreCoinByAdsToday{"NumTimeGetMoreCoinByAdsInDay"};
    static constexpr StoredWriter SetMoreCoinByAdsToday{GetMoreCoinByAdsToday};

    // ---- JSON: the last leaderboard responses, and the player's best songs; URLs of the downloaded catalogues
    static constexpr Stored<std::string, Id> TotalPPList{"ListTotalPPCached_{}"},
        PlayerPPList{"listPlayerPP_{}", Saving::AtOnce};
    static std::string GetCachedTotalPPList() { return TotalPPList(GameConfig::PP_RANKING_TABLE_KEY); }
    static void SetCachedTotalPPList(const std::string& json) {
        TotalPPList.Set(GameConfig::PP_RANKING_TABLE_KEY, json);
    }
    static std::string GetCachedPlayerPPList() { return PlayerPPList(GameConfig::PP_RANKING_TABLE_KEY); }
    static void SetCachedPlayerPPList(const std::string& json) {
        PlayerPPList.Set(GameConfig::PP_RANKING_TABLE_KEY, json);
    }
    static constexpr Stored<std::string, Id> GetCachedSongPPList{"ListSongPPCached_{}"}; // by player id
    static constexpr StoredWriter SetCachedSongPPList{GetCachedSongPPList};
    static constexpr Stored<std::string> GetDownloadedSongDataUrl{"SongDataUrlDownloaded"};
    static constexpr StoredWriter SetDownloadedSongDataUrl{GetDownloadedSongDataUrl};
    static constexpr Stored<std::string> GetDownloadedSongDataAdsUrl{"SongDataAdsUrlDownloaded"};
    static constexpr StoredWriter SetDownloadedSongDataAdsUrl{GetDownloadedSongDataAdsUrl};

    // ---- other markers
    static Date::duration GetDebugTimeOffset();
    static void SetDebugTimeOffset(Date::duration offset); // 0 removes the offset
    static bool CheckAndStoreAppVersion(); // returns false if the version has changed since the last call
    static constexpr Stored<std::string> GetCountryCode{"country_code"};
    static constexpr StoredWriter SetCountryCode{GetCountryCode};
    static constexpr Stored<bool> IsLatencyDialogShown{"is-show-dialog-adjust-latency-audio"};
    static constexpr StoredWriter SetLatencyDialogShown{IsLatencyDialogShown};

    // The values for the cloud backup: unlocks, high scores and weeks of the current song list, and the coins. Keys
    // that aren't stored have an empty entry.
    static std::vector<BackupData> GetBackupData();

    static std::string GetLegacySongKey(GameMode mode, const std::string& songId);
    static std::string GetLegacyCharacterTestKey(const std::string& songId, const std::string& characterId) {
        return "ctest-" + characterId + "-" + songId;
    }
    static std::string GetLegacyHighScoreKey(GameMode mode, const std::string& scoreKey);

private:
    static bool AreSongsFreeOfAds();
    static bool HasSongUnlock(GameMode mode, const std::string& songId);
    static Date Midnight(Date time) { return std::chrono::floor<std::chrono::days>(time); }
};

}
