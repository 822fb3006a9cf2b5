#include "game/core/game_static.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "game/core/common_extensions.h"
#include "game/core/download_folders.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/session.h"
#include <algorithm>

namespace turnsong {

using std::string;

REGISTER(PurchaseRecord)

static constexpr Stored<string> LastSongsUnlock{"last_songs_unlock", Saving::AtOnce},
    SongsExtra{"list_song_extra_id", Saving::AtOnce};

// ---- unlocked and added songs

std::vector<string> GameStatic::getListLastSongsUnlock() { return CommonExtensions::SplitIds(LastSongsUnlock()); }
void GameStatic::setListLastSongsUnlock(const string& idsWithCommas) { LastSongsUnlock.Set(idsWithCommas); }

void GameStatic::setLastSongsUnlock(const string& songId) {
    std::vector<string> ids = getListLastSongsUnlock();
    if (!ids.empty() && int(ids.size()) >= GameConfig::NUMBER_SONG_LAST_UNLOCK) ids.erase(ids.begin());
    ids.push_back(songId);
    setListLastSongsUnlock(CommonExtensions::JoinIds(ids));
}

std::vector<string> GameStatic::getListSongsExtra() { return CommonExtensions::SplitIds(SongsExtra()); }
void GameStatic::setListSongsExtra(const string& idsWithCommas) { SongsExtra.Set(idsWithCommas); }

void GameStatic::addSongExtra(const string& songId) {
    const string ids = SongsExtra();
    setListSongsExtra(ids.empty() ? songId : ids + "," + songId);
    SetRecentAddNewSongsFlag(1);
}

// ---- data of a song

bool GameStatic::hasSongData(const string& songId) {
    return The<Files>().Has(Format("{}/{}.json", DownloadFolders::PICTURES, songId));
}
bool GameStatic::HasSongAudioFile(const string& fileId) { return The<Files>().Has("MusicData/" + fileId + ".mp3"); }

void GameStatic::openStore() { The<Device>().OpenLink(GameConfig::GAME_URL()); }

// ---- purchases, ads and bans

namespace {

constexpr Stored<string> PurchaseLog{"log_buy_coin_data", Saving::AtOnce},
    UnreadablePurchaseLog{"log_buy_coin_data_unreadable", Saving::AtOnce};

// A log that can't be read is moved to another key, and a new one is started, so that a purchase never fails because of
// it.
Json ReadPurchaseLog() {
    const string text = PurchaseLog();
    if (text.empty()) return Json::array();
    Json log = Json::parse(text, nullptr, false);
    const bool isReadable =
        log.is_array() && std::ranges::all_of(log, [](const Json& entry) { return entry.is_object(); });
    if (isReadable) return log;
    LogError("The purchase log can't be read. It is kept as {}", UnreadablePurchaseLog.key);
    const string before = UnreadablePurchaseLog();
    UnreadablePurchaseLog.Set(before.empty() ? text : before + "\n" + text);
    PurchaseLog.Delete();
    return Json::array();
}

}

void GameStatic::logBuyCoin(const PurchaseRecord& purchase) {
    Json log = ReadPurchaseLog();
    log.push_back({{"pack_id", purchase.pack_id},
                   {"coin_add", purchase.coin_add},
                   {"player_coin", purchase.player_coin},
                   {"transaction_id", purchase.transaction_id}});
    PurchaseLog.Set(log.dump(-1, ' ', false, Json::error_handler_t::replace));
}

std::vector<PurchaseRecord> GameStatic::getLogBuyCoinData() {
    std::vector<PurchaseRecord> purchases;
    for (const Json& entry : ReadPurchaseLog()) {
        PurchaseRecord purchase;
        ReadTree(entry, TypeOf<PurchaseRecord>(), &purchase);
        purchases.push_back(purchase);
    }
    return purchases;
}

void GameStatic::clearLogBuyCoinData() { PurchaseLog.Delete(); }

// ---- the current song list

string GameStatic::getNextSong(const string& songId) {
    const auto songs = The<Session>().SongEntries();
    for (std::size_t i = 0; i + 1 < songs.size(); ++i)
        if (songs[i].id == songId) return songs[i + 1].id;
    return "";
}

string GameStatic::getPreviousSong(const string& songId) {
    const auto songs = The<Session>().SongEntries();
    for (std::size_t i = 1; i < songs.size(); ++i)
        if (songs[i].id == songId) return songs[i - 1].id;
    return "";
}

int GameStatic::getFirstSongLock(GameMode mode) {
    const auto songs = The<Session>().SongEntries();
    const auto locked =
        std::ranges::find_if(songs, [&](const auto& song) { return !PlayerDataStore::IsSongIdUnlocked(mode, song.id); });
    return locked == songs.end() ? 0 : std::max(0, int(locked - songs.begin()) - 1);
}

namespace {
std::vector<string> SongsThatAre(bool isUnlocked, GameMode mode) {
    std::vector<string> ids;
    for (const auto& song : The<Session>().SongEntries())
        if (PlayerDataStore::IsSongIdUnlocked(mode, song.id) == isUnlocked) ids.push_back(song.id);
    return ids;
}
}

std::vector<string> GameStatic::getListSongUnLocked(GameMode mode) { return SongsThatAre(true, mode); }
std::vector<string> GameStatic::getListSongLocked(GameMode mode) { return SongsThatAre(false, mode); }

std::vector<string> GameStatic::getListSongIDToUnlock(GameMode mode, const string& excludedId, int count) {
    std::vector<string> ids = getListSongLocked(mode);
    std::erase(ids, excludedId);
    if (int(ids.size()) > count) ids.resize(std::size_t(std::max(count, 0)));
    return ids;
}

}
