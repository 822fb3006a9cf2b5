#pragma once
#include "engine/scene/component.h"
#include "game/core/game_mode.h"
#include <string>
#include <vector>

namespace turnsong {

class GameController;

// One entry of the purchase log, with the names that are stored.
struct PurchaseRecord {
    std::string pack_id;
    int coin_add = 0;
    int player_coin = 0; // after the purchase
    std::string transaction_id;

    FIELDS(PurchaseRecord, NoBase, pack_id, coin_add, player_coin, transaction_id)
};

// The way from anywhere to the running game: GameStatic::ins->gameController. Each scene that plays a song
// has one, and its controller puts itself here.
//
// Beside it stand records of songs and purchases in the settings store, which need no scene. Lists of songs
// hold ids of the current song list, and "" stands for no song.
class GameStatic : public Component {
public:
    static inline Ref<GameStatic> ins;

    Ref<GameController> gameController;

    // ---- a song's key in modes that keep records of their own. They are stored, so they stay
    static std::string MakeKeyForPlinkaroMode(const std::string& songKey) { return "-2zorbel" + songKey; }
    static std::string MakeKeyForTwoZorbelMode(const std::string& songKey) { return songKey + "-2zorbel"; }
    static std::string MakeKeyForShottingGameMode(const std::string& songKey) { return "shotting-" + songKey; }
    static std::string MakeKeyForCharacterTestMode(const std::string& songKey, const std::string& characterId) {
        return "ctest-" + characterId + "-" + songKey;
    }

    // ---- unlocked and added songs
    static int getTotalNumberSongUnlock();
    static void setTotalNumberSongUnlock(int total);
    static void countTotalNumberSongUnlock();                 // one more
    static std::vector<std::string> getListLastSongsUnlock(); // the newest last
    static void setListLastSongsUnlock(const std::string& idsWithCommas);
    static void setLastSongsUnlock(const std::string& songId); // the oldest of a full list goes
    static std::vector<std::string> getListSongsExtra();
    static void setListSongsExtra(const std::string& idsWithCommas);
    static void addSongExtra(const std::string& songId);
    static void SetRecentAddNewSongsFlag(int value);

    // ---- what is known of a song
    static int getHighScoreStar(const std::string& songKey);
    static std::string getLastSongID();
    static void setLastSongID(const std::string& songId);
    static std::string getSongInfo(const std::string& songId); // JSON; empty: none
    static void setSongInfo(const std::string& songId, const std::string& json);
    static std::string getSongName(const std::string& songId);
    static void setSongName(const std::string& songId, const std::string& name);
    static std::string getSingerName(const std::string& songId);
    static void setSingerName(const std::string& songId, const std::string& name);
    static bool isSetupStatusListSong(int version); // set up for this version or a later one
    static void setupStatusListSong(int version);
    static bool hasSongData(const std::string& songId); // among the player's files
    static bool HasSongAudioFile(const std::string& fileId);

    static void openStore(); // this game's page in the app store

    // ---- purchases, ads and bans
    static bool isRemoveAds();
    static void setRemoveAdsFlag(int value);
    static bool isBanned();
    static void setBannedStatus(int value); // only 1 bans
    static bool isClickAdsID(int adId);
    static void setClickAdsID(int adId, int value);
    static void logBuyCoin(const PurchaseRecord&);
    static std::vector<PurchaseRecord> getLogBuyCoinData();
    static void clearLogBuyCoinData();

    // ---- the current song list
    static std::string getNextSong(const std::string& songId);
    static std::string getPreviousSong(const std::string& songId);
    static int getFirstSongLock(GameMode mode); // the index before it; 0 if none is locked
    static std::vector<std::string> getListSongUnLocked(GameMode mode);
    static std::vector<std::string> getListSongLocked(GameMode mode);
    static std::vector<std::string> getListSongIDToUnlock(GameMode mode, const std::string& excludedId, int count);

private:
    void Wake() override { ins = this; }

    FIELDS(GameStatic, Component)
};

}
