#pragma once
#include "engine/base/record.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/stored.h"
#include <string>
#include <vector>

namespace turnsong {

// One entry of the purchase log. The stored log has the same field names.
struct PurchaseRecord {
    std::string pack_id;
    int coin_add = 0;
    int player_coin = 0; // after the purchase
    std::string transaction_id;

    FIELDS(PurchaseRecord, NoBase, pack_id, coin_add, player_coin, transaction_id)
};

// Stored data about songs and purchases, and queries about the current song list. Songs are given by id; "" means no
// song.
class GameStatic {
    using Id = std::string;

public:
    // ---- keys of a song's records in some game modes. They are stored, so they must not change
    static std::string MakeKeyForPlinkaroMode(const std::string& songKey) { return "-2zorbel" + songKey; }
    static std::string MakeKeyForTwoZorbelMode(const std::string& songKey) { return songKey + "-2zorbel"; }
    static std::string MakeKeyForShottingGameMode(const std::string& songKey) { return "shotting-" + songKey; }
    static std::string MakeKeyForCharacterTestMode(const std::string& songKey, const std::string& characterId) {
        return PlayerDataStore::GetLegacyCharacterTestKey(songKey, characterId);
    }

    // ---- unlocked and added songs
    static constexpr Stored<int> getTotalNumberSongUnlock{"total_number_song_unlock", Saving::AtOnce};
    static constexpr StoredWriter setTotalNumberSongUnlock{getTotalNumberSongUnlock};
    static void countTotalNumberSongUnlock() { getTotalNumberSongUnlock.Add(1); }
    static std::vector<std::string> getListLastSongsUnlock(); // ids; the newest is the last one
    static void setListLastSongsUnlock(const std::string& idsWithCommas);
    static void setLastSongsUnlock(const std::string& songId); // adds a song; a full list drops the oldest
    static std::vector<std::string> getListSongsExtra();
    static void setListSongsExtra(const std::string& idsWithCommas);
    static void addSongExtra(const std::string& songId);
    static constexpr StoredWriter SetRecentAddNewSongsFlag{Stored<int>("recent_add_new_songs", Saving::AtOnce)};

    // ---- data of a song
    static constexpr Stored<int, Id> getHighScoreStar{"high_score_star_{}"};
    static constexpr Stored<std::string> getLastSongID{"last_song_id", &GameConfig::MAIN_GAME_ID, Saving::AtOnce};
    static constexpr StoredWriter setLastSongID{getLastSongID};
    static constexpr Stored<std::string, Id> getSongInfo{"song_info_{}", Saving::AtOnce}; // JSON, or ""
    static constexpr StoredWriter setSongInfo{getSongInfo};
    static constexpr Stored<std::string, Id> getSongName{"song_name_{}", Saving::AtOnce};
    static constexpr StoredWriter setSongName{getSongName};
    static constexpr Stored<std::string, Id> getSingerName{"singer_name_{}", Saving::AtOnce};
    static constexpr StoredWriter setSingerName{getSingerName};
    static constexpr Stored<int> SongListVersion{"setup_song_data_version", Saving::AtOnce};
    static constexpr StoredWriter setupStatusListSong{SongListVersion};
    // Whether the song list was set up for this version of the song data, or a later one
    static bool isSetupStatusListSong(int version) { return SongListVersion() >= version; }
    static bool hasSongData(const std::string& songId); // whether its chart was downloaded
    static bool HasSongAudioFile(const std::string& fileId);

    static void openStore(); // opens this game's page in the app store

    // ---- purchases, ads and bans
    static constexpr Stored<bool> isRemoveAds{"remove_ads", Saving::AtOnce};
    static constexpr StoredWriter setRemoveAdsFlag{isRemoveAds};
    static constexpr Stored<int> BannedStatus{"is_banned", Saving::AtOnce};
    static constexpr StoredWriter setBannedStatus{BannedStatus};
    static bool isBanned() { return BannedStatus() == 1; }
    static constexpr Stored<int, int> ClickedAds{"click_ads_{}", Saving::AtOnce};
    static constexpr StoredWriter setClickAdsID{ClickedAds};
    static bool isClickAdsID(int adId) { return ClickedAds(adId) != 0; }
    static void logBuyCoin(const PurchaseRecord&);
    static std::vector<PurchaseRecord> getLogBuyCoinData();
    static void clearLogBuyCoinData();

    // ---- the current song list
    static std::string getNextSong(const std::string& songId);
    static std::string getPreviousSong(const std::string& songId);
    static int getFirstSongLock(GameMode mode); // index of the song before the first locked one; 0 if none is locked
    static std::vector<std::string> getListSongUnLocked(GameMode mode);
    static std::vector<std::string> getListSongLocked(GameMode mode);
    static std::vector<std::string> getListSongIDToUnlock(GameMode mode, const std::string& excludedId, int count);
};

}
