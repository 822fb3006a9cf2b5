#include "game/core/game_static.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "game/core/common_extensions.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/session.h"
#include <algorithm>

namespace turnsong {

using std::string;

REGISTER(GameStatic)
REGISTER(PurchaseRecord)

namespace {

Settings& Stored() { return The<Settings>(); }

void SetAndSave(const string& key, int value) {
    Stored().SetInt(key, value);
    Stored().Save();
}
void SetAndSave(const string& key, const string& value) {
    Stored().SetText(key, value);
    Stored().Save();
}

}

// ---- unlocked and added songs

int GameStatic::getTotalNumberSongUnlock() { return Stored().GetInt("total_number_song_unlock"); }
void GameStatic::setTotalNumberSongUnlock(int total) { SetAndSave("total_number_song_unlock", total); }
void GameStatic::countTotalNumberSongUnlock() { setTotalNumberSongUnlock(getTotalNumberSongUnlock() + 1); }

std::vector<string> GameStatic::getListLastSongsUnlock() {
    return CommonExtensions::SplitIds(Stored().GetText("last_songs_unlock"));
}
void GameStatic::setListLastSongsUnlock(const string& idsWithCommas) { SetAndSave("last_songs_unlock", idsWithCommas); }

void GameStatic::setLastSongsUnlock(const string& songId) {
    std::vector<string> ids = getListLastSongsUnlock();
    if (!ids.empty() && int(ids.size()) >= GameConfig::NUMBER_SONG_LAST_UNLOCK) ids.erase(ids.begin());
    ids.push_back(songId);
    setListLastSongsUnlock(CommonExtensions::JoinIds(ids));
}

std::vector<string> GameStatic::getListSongsExtra() {
    return CommonExtensions::SplitIds(Stored().GetText("list_song_extra_id"));
}
void GameStatic::setListSongsExtra(const string& idsWithCommas) { SetAndSave("list_song_extra_id", idsWithCommas); }

void GameStatic::addSongExtra(const string& songId) {
    const string ids = Stored().GetText("list_song_extra_id");
    setListSongsExtra(ids.empty() ? songId : ids + "," + songId);
    Stored().SetInt("recent_add_new_songs", 1);
}
void GameStatic::SetRecentAddNewSongsFlag(int value) { SetAndSave("recent_add_new_songs", value); }

// ---- what is known of a song

int GameStatic::getHighScoreStar(const string& songKey) { return Stored().GetInt("high_score_star_" + songKey); }
string GameStatic::getLastSongID() { return Stored().GetText("last_song_id", GameConfig::MAIN_GAME_ID); }
void GameStatic::setLastSongID(const string& songId) { SetAndSave("last_song_id", songId); }
string GameStatic::getSongInfo(const string& songId) { return Stored().GetText("song_info_" + songId); }
void GameStatic::setSongInfo(const string& songId, const string& json) { SetAndSave("song_info_" + songId, json); }
string GameStatic::getSongName(const string& songId) { return Stored().GetText("song_name_" + songId); }
void GameStatic::setSongName(const string& songId, const string& name) { SetAndSave("song_name_" + songId, name); }
string GameStatic::getSingerName(const string& songId) { return Stored().GetText("singer_name_" + songId); }
void GameStatic::setSingerName(const string& songId, const string& name) { SetAndSave("singer_name_" + songId, name); }

bool GameStatic::isSetupStatusListSong(int version) { return Stored().GetInt("setup_song_data_version") >= version; }
void GameStatic::setupStatusListSong(int version) { SetAndSave("setup_song_data_version", version); }

bool GameStatic::hasSongData(const string& songId) { return The<Files>().Has(songId + ".json"); }
bool GameStatic::HasSongAudioFile(const string& fileId) { return The<Files>().Has("MusicData/" + fileId + ".mp3"); }

void GameStatic::openStore() { The<Device>().OpenLink(GameConfig::GAME_URL()); }

// ---- purchases, ads and bans

bool GameStatic::isRemoveAds() { return Stored().GetInt("remove_ads") > 0; }
void GameStatic::setRemoveAdsFlag(int value) { SetAndSave("remove_ads", value); }
bool GameStatic::isBanned() { return Stored().GetInt("is_banned") == 1; }
void GameStatic::setBannedStatus(int value) { SetAndSave("is_banned", value); }
bool GameStatic::isClickAdsID(int adId) { return Stored().GetInt(Format("click_ads_{}", adId)) != 0; }
void GameStatic::setClickAdsID(int adId, int value) { SetAndSave(Format("click_ads_{}", adId), value); }

namespace {

constexpr const char* PURCHASE_LOG = "log_buy_coin_data";

// A log that can't be read is set aside, and a new one begun: a purchase never fails for it.
Json ReadPurchaseLog() {
    const string text = Stored().GetText(PURCHASE_LOG);
    if (text.empty()) return Json::array();
    Json log = Json::parse(text, nullptr, false);
    const bool isReadable =
        log.is_array() && std::ranges::all_of(log, [](const Json& entry) { return entry.is_object(); });
    if (isReadable) return log;
    LogError("The purchase log can't be read. It is kept as {}_unreadable", PURCHASE_LOG);
    SetAndSave(string(PURCHASE_LOG) + "_unreadable", text);
    Stored().Delete(PURCHASE_LOG);
    return Json::array();
}

}

void GameStatic::logBuyCoin(const PurchaseRecord& purchase) {
    Json log = ReadPurchaseLog();
    log.push_back({{"pack_id", purchase.pack_id},
                   {"coin_add", purchase.coin_add},
                   {"player_coin", purchase.player_coin},
                   {"transaction_id", purchase.transaction_id}});
    SetAndSave(PURCHASE_LOG, log.dump(-1, ' ', false, Json::error_handler_t::replace));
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

void GameStatic::clearLogBuyCoinData() {
    Stored().Delete(PURCHASE_LOG);
    Stored().Save();
}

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
