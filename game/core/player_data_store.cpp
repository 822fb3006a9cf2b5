#include "game/core/player_data_store.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/core/session.h"
#include <algorithm>

namespace turnsong {

namespace {

using std::string;

Settings& Stored() { return The<Settings>(); }

void SetAndSave(const string& key, int value) {
    Stored().SetInt(key, value);
    Stored().Save();
}

string InMode(const char* what, GameMode mode, const string& id) { return what + NameOf(mode) + "_" + id; }
string OfWeek(const char* what, GameMode mode, const string& weekId) { return what + weekId + "-" + NameOf(mode); }

int Larger(const string& key, const string& legacyKey) {
    return std::max(Stored().GetInt(key), Stored().GetInt(legacyKey));
}

Date GetDate(const char* key) { return ReadDate(Stored().GetText(key)).value_or(Date()); }
void SetDate(const char* key, Date date) { Stored().SetText(key, date == Date() ? "" : StoreDate(date)); }

Date Midnight(Date time) { return std::chrono::floor<std::chrono::days>(time); }

}

void PlayerDataStore::ResetFlags() {
    IsDebugMode = IsFirstTutorialPlay = IsFreeRevivalUsed = IsLoginBonusPopupShown = false;
    IsNewSession = true;
}

// ---- coins

int PlayerDataStore::GetCoins() { return Stored().GetInt("PlayerCoin", GameConfig::DEFAULT_PLAYER_COIN); }
void PlayerDataStore::SetCoins(int coins) { Stored().SetInt("PlayerCoin", coins); }
void PlayerDataStore::AddCoins(int amount) { SetCoins(GetCoins() + amount); }
void PlayerDataStore::SpendCoins(int amount) { SetCoins(GetCoins() - amount); }

// ---- songs

bool PlayerDataStore::AreSongsFreeOfAds() { return GameConfig::NUMBER_ADS_TO_UNLOCK_SONG <= 0; }

bool PlayerDataStore::HasSongUnlock(GameMode mode, const string& songId) {
    return Larger(InMode("unlock_song_", mode, songId), "unlock_song_" + GetLegacySongKey(mode, songId)) > 0;
}

bool PlayerDataStore::IsSongIdUnlocked(GameMode mode, const string& songId) {
    return AreSongsFreeOfAds() || HasSongUnlock(mode, songId);
}

void PlayerDataStore::SetSongUnlocked(GameMode mode, const string& songId, int value) {
    SetAndSave(InMode("unlock_song_", mode, songId), value);
}

int PlayerDataStore::GetSongAdsWatched(GameMode mode, const string& songId) {
    return Larger(InMode("ads_song_", mode, songId), "ads_song_" + GetLegacySongKey(mode, songId));
}

void PlayerDataStore::SetSongAdsWatched(GameMode mode, const string& songId, int count) {
    SetAndSave(InMode("ads_song_", mode, songId), count);
}

bool PlayerDataStore::IsSongFavorite(GameMode mode, const string& songId) {
    return Stored().GetInt(InMode("favorite_song_", mode, songId)) > 0;
}

void PlayerDataStore::SetSongFavorite(GameMode mode, const string& songId, int value) {
    SetAndSave(InMode("favorite_song_", mode, songId), value);
}

bool PlayerDataStore::IsSongOptionUnlocked(GameMode mode, const string& songId) {
    return Stored().GetInt("SongOption-" + NameOf(mode) + "-" + songId, GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT) >
           0;
}

void PlayerDataStore::SetSongOptionUnlocked(GameMode mode, const string& songId, int value) {
    Stored().SetInt("SongOption-" + NameOf(mode) + "-" + songId, value);
}

string PlayerDataStore::GetLegacySongKey(GameMode mode, const string& songId) {
    switch (mode) {
    case GameMode::PlinkaroFreePlay: return GameStatic::MakeKeyForPlinkaroMode(songId);
    case GameMode::FreePlayShottingGame: return GameStatic::MakeKeyForShottingGameMode(songId);
    case GameMode::CharacterTest: return GameStatic::MakeKeyForCharacterTestMode(songId, "");
    case GameMode::TwoZorbel: return GameStatic::MakeKeyForTwoZorbelMode(songId);
    default: return songId;
    }
}

// ---- the character test

bool PlayerDataStore::IsCharacterTestSongUnlocked(const string& songId, const string& characterId) {
    return AreSongsFreeOfAds() ||
           Larger(InMode("unlock_song_", GameMode::CharacterTest, characterId + "_" + songId),
                  "unlock_song_" + GameStatic::MakeKeyForCharacterTestMode(songId, characterId)) > 0;
}

void PlayerDataStore::SetCharacterTestSongUnlocked(const string& songId, const string& characterId, int value) {
    SetAndSave(InMode("unlock_song_", GameMode::CharacterTest, characterId + "_" + songId), value);
}

int PlayerDataStore::GetCharacterTestSongAdsWatched(const string& songId, const string& characterId) {
    return Larger(InMode("ads_song_", GameMode::CharacterTest, characterId + "_" + songId),
                  "ads_song_" + GameStatic::MakeKeyForCharacterTestMode(songId, characterId));
}

void PlayerDataStore::SetCharacterTestSongAdsWatched(const string& songId, const string& characterId, int count) {
    SetAndSave(InMode("ads_song_", GameMode::CharacterTest, characterId + "_" + songId), count);
}

bool PlayerDataStore::IsCharacterUnlocked(const string& characterId) {
    return Stored().GetInt("unlock_char_" + characterId) > 0;
}

void PlayerDataStore::SetCharacterUnlocked(const string& characterId, bool isUnlocked) {
    SetAndSave("unlock_char_" + characterId, isUnlocked);
}

// ---- high scores

int PlayerDataStore::GetHighScore(GameMode mode, const string& scoreKey) {
    return Larger(InMode("high_score_", mode, scoreKey), "high_score_" + GetLegacyHighScoreKey(mode, scoreKey));
}

bool PlayerDataStore::SetHighScoreIfHigher(GameMode mode, const string& scoreKey, int score) {
    if (GetHighScore(mode, scoreKey) >= score) return false;
    SetAndSave(InMode("high_score_", mode, scoreKey), score);
    return true;
}

// Not the songs' legacy keys: here the duel's word comes first too.
string PlayerDataStore::GetLegacyHighScoreKey(GameMode mode, const string& scoreKey) {
    switch (mode) {
    case GameMode::PlinkaroFreePlay: return "-2zorbel" + scoreKey;
    case GameMode::FreePlayShottingGame: return "shotting-" + scoreKey;
    case GameMode::CharacterTest: return "ctest-" + scoreKey;
    case GameMode::StoryModeNoteUp: return "note-up" + scoreKey;
    case GameMode::TwoZorbel: return "-2zorbel" + scoreKey;
    default: return scoreKey;
    }
}

bool PlayerDataStore::IsHighScoreConverted() { return Stored().GetInt("IsConvertHighScoreOldToNew") > 0; }
void PlayerDataStore::SetHighScoreConverted(bool isConverted) {
    Stored().SetInt("IsConvertHighScoreOldToNew", isConverted);
}

// ---- story weeks

bool PlayerDataStore::IsWeekUnlocked(GameMode mode, const string& weekId) {
    return Stored().GetInt(OfWeek("WeekUnlock-", mode, weekId)) > 0;
}

void PlayerDataStore::SetWeekUnlocked(GameMode mode, const string& weekId, int value) {
    Stored().SetInt(OfWeek("WeekUnlock-", mode, weekId), value);
}

bool PlayerDataStore::IsWeekCompleted(GameMode mode, const string& weekId) {
    return Stored().GetInt(OfWeek("WeekComplete-", mode, weekId)) > 0;
}

void PlayerDataStore::SetWeekCompleted(GameMode mode, const string& weekId, int value) {
    Stored().SetInt(OfWeek("WeekComplete-", mode, weekId), value);
}

// ---- cosmetics

string PlayerDataStore::GetResourceUnlockKey(const string& prefix, const string& id) {
    return prefix + "UnlockCharacter" + id;
}

bool PlayerDataStore::IsResourceUnlocked(const string& prefix, const string& id) {
    return Stored().GetInt(GetResourceUnlockKey(prefix, id)) > 0;
}

void PlayerDataStore::SetResourceUnlocked(const string& prefix, const string& id, int value) {
    Stored().SetInt(GetResourceUnlockKey(prefix, id), value);
}

std::array<string, 3> PlayerDataStore::GetNoteColorKeys(const string& noteKey) {
    return {"NOTE-Color-R-" + noteKey, "NOTE-Color-G-" + noteKey, "NOTE-Color-B-" + noteKey};
}

Color PlayerDataStore::GetNoteColor(const string& noteKey) {
    const auto [red, green, blue] = GetNoteColorKeys(noteKey);
    return {Stored().GetFloat(red, 1), Stored().GetFloat(green, 1), Stored().GetFloat(blue, 1), 1};
}

void PlayerDataStore::SetNoteColor(const string& noteKey, Color color) {
    const auto [red, green, blue] = GetNoteColorKeys(noteKey);
    Stored().SetFloat(red, color.r);
    Stored().SetFloat(green, color.g);
    Stored().SetFloat(blue, color.b);
}

string PlayerDataStore::GetCurrentGunId() { return Stored().GetText("current_gun_id", GameConfig::DEFAULT_GUN_ID); }
void PlayerDataStore::SetCurrentGunId(const string& gunId) { Stored().SetText("current_gun_id", gunId); }
int PlayerDataStore::GetPlayerExp() { return Stored().GetInt("player_exp"); }

// ---- gacha, login bonus and week events

int PlayerDataStore::GetGachaItemCount(const string& itemId) { return Stored().GetInt("gachaItem_" + itemId); }
void PlayerDataStore::SetGachaItemCount(const string& itemId, int count) {
    Stored().SetInt("gachaItem_" + itemId, count);
}
void PlayerDataStore::AddGachaItems(const string& itemId, int delta) {
    SetGachaItemCount(itemId, GetGachaItemCount(itemId) + delta);
}

bool PlayerDataStore::IsGachaShown(const string& gachaId) { return Stored().GetInt("show_gacha_" + gachaId) > 0; }
void PlayerDataStore::SetGachaShown(const string& gachaId, int value) {
    Stored().SetInt("show_gacha_" + gachaId, value);
}

int PlayerDataStore::GetLoginDayCount(const string& bonusId) { return Stored().GetInt("login-day-" + bonusId); }
void PlayerDataStore::SetLoginDayCount(const string& bonusId, int count) {
    Stored().SetInt("login-day-" + bonusId, count);
}

bool PlayerDataStore::IsLoginBonusDayClaimed(const string& bonusId, int day) {
    return Stored().GetInt(Format("login-bonus-claimed-reward-{}-{}", bonusId, day)) > 0;
}

void PlayerDataStore::SetLoginBonusDayClaimed(const string& bonusId, int day, int value) {
    Stored().SetInt(Format("login-bonus-claimed-reward-{}-{}", bonusId, day), value);
}

bool PlayerDataStore::IsEventRewardReceived(const string& eventId, const string& weekId) {
    return Stored().GetInt("EventRewardReceived-" + eventId + "-" + weekId) > 0;
}

void PlayerDataStore::SetEventRewardReceived(const string& eventId, const string& weekId, int value) {
    Stored().SetInt("EventRewardReceived-" + eventId + "-" + weekId, value);
}

// ---- dates

Date PlayerDataStore::GetLastLoginDate() { return GetDate("last-time-login"); }
void PlayerDataStore::SetLastLoginDate(Date day) { SetDate("last-time-login", Midnight(day)); }
Date PlayerDataStore::GetAdAccumulateResetDate() { return GetDate("LastTimeLoginAdAccumulate"); }
void PlayerDataStore::SetAdAccumulateResetDate(Date day) { SetDate("LastTimeLoginAdAccumulate", Midnight(day)); }
Date PlayerDataStore::GetMoreCoinResetDate() { return GetDate("lastTimeGetMoreCoin"); }
void PlayerDataStore::SetMoreCoinResetDate(Date day) { SetDate("lastTimeGetMoreCoin", Midnight(day)); }
Date PlayerDataStore::GetLastRateGameShowTime() { return GetDate("last_time_show_rate_game"); }
void PlayerDataStore::SetLastRateGameShowTime(Date time) { SetDate("last_time_show_rate_game", time); }
Date PlayerDataStore::GetLastTimeOutGame() { return GetDate("last_time_out_game"); }
void PlayerDataStore::SetLastTimeOutGame(Date time) { SetDate("last_time_out_game", time); }

// ---- counters

int PlayerDataStore::GetPlayGameCount() { return Stored().GetInt("number_time_play_game"); }
void PlayerDataStore::SetPlayGameCount(int count) { SetAndSave("number_time_play_game", count); }
void PlayerDataStore::IncreasePlayGameCount() { SetPlayGameCount(GetPlayGameCount() + 1); }
int PlayerDataStore::GetPlaySongCount() { return Stored().GetInt("number_time_play_song"); }
void PlayerDataStore::SetPlaySongCount(int count) { SetAndSave("number_time_play_song", count); }
void PlayerDataStore::IncreasePlaySongCount() { SetPlaySongCount(GetPlaySongCount() + 1); }

int PlayerDataStore::GetAdAccumulateAdCount() { return Stored().GetInt("NumberAdAccumulateReward"); }
void PlayerDataStore::SetAdAccumulateAdCount(int count) { Stored().SetInt("NumberAdAccumulateReward", count); }
int PlayerDataStore::GetAdAccumulateRewardsToday() { return Stored().GetInt("NumberTimeReceiveAdAccumulateReward"); }
void PlayerDataStore::SetAdAccumulateRewardsToday(int count) {
    Stored().SetInt("NumberTimeReceiveAdAccumulateReward", count);
}
int PlayerDataStore::GetMoreCoinByAdsToday() { return Stored().GetInt("NumTimeGetMoreCoinByAdsInDay"); }
void PlayerDataStore::SetMoreCoinByAdsToday(int count) { Stored().SetInt("NumTimeGetMoreCoinByAdsInDay", count); }

// ---- cached answers

string PlayerDataStore::GetCachedTotalPPList() {
    return Stored().GetText("ListTotalPPCached_" + GameConfig::PP_RANKING_TABLE_KEY);
}

void PlayerDataStore::SetCachedTotalPPList(const string& json) {
    Stored().SetText("ListTotalPPCached_" + GameConfig::PP_RANKING_TABLE_KEY, json);
}

string PlayerDataStore::GetCachedSongPPList(const string& boardKey) {
    return Stored().GetText("ListSongPPCached_" + boardKey);
}

void PlayerDataStore::SetCachedSongPPList(const string& boardKey, const string& json) {
    Stored().SetText("ListSongPPCached_" + boardKey, json);
}

string PlayerDataStore::GetCachedPlayerPPList() {
    return Stored().GetText("listPlayerPP_" + GameConfig::PP_RANKING_TABLE_KEY);
}

void PlayerDataStore::SetCachedPlayerPPList(const string& json) {
    Stored().SetText("listPlayerPP_" + GameConfig::PP_RANKING_TABLE_KEY, json);
    Stored().Save();
}

string PlayerDataStore::GetDownloadedSongDataUrl() { return Stored().GetText("SongDataUrlDownloaded"); }
void PlayerDataStore::SetDownloadedSongDataUrl(const string& url) { Stored().SetText("SongDataUrlDownloaded", url); }
string PlayerDataStore::GetDownloadedSongDataAdsUrl() { return Stored().GetText("SongDataAdsUrlDownloaded"); }
void PlayerDataStore::SetDownloadedSongDataAdsUrl(const string& url) {
    Stored().SetText("SongDataAdsUrlDownloaded", url);
}

// ---- switches of remote configuration

void PlayerDataStore::SetRemoteConfigEnabled(bool isEnabled) { Stored().SetInt("is_enable_remote_config", isEnabled); }
void PlayerDataStore::SetRemoteSongDataLoadEnabled(bool isEnabled) {
    Stored().SetInt("IsEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA", isEnabled);
}
void PlayerDataStore::SetRemoteCharacterCloudUrlEnabled(bool isEnabled) {
    Stored().SetInt("IsEnableRemoteConfig_CHARACTER_CLOUD_URL", isEnabled);
}
void PlayerDataStore::SetDebugSongDataUrl(const string& url) { Stored().SetText("DEBUG_SONGDATAURL", url); }

// ---- other markers

namespace {
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr std::int64_t MOST_TICKS = 100LL * 366 * 24 * 3600 * 10'000'000; // a hundred years: no date overflows
}

Date::duration PlayerDataStore::GetDebugTimeOffset() {
    const std::int64_t ticks = ReadWhole(Stored().GetText("debug-offset-time")).value_or(0);
    if (ticks < -MOST_TICKS || ticks > MOST_TICKS) return {};
    return Ticks(ticks);
}

void PlayerDataStore::SetDebugTimeOffset(Date::duration offset) {
    const std::int64_t ticks = std::chrono::duration_cast<Ticks>(offset).count();
    Stored().SetText("debug-offset-time", ticks == 0 ? "" : std::to_string(ticks));
}

bool PlayerDataStore::CheckAndStoreAppVersion() {
    const string& version = The<Device>().version;
    if (Stored().GetText("LogCurrentEngineVersion") == version) return true;
    Stored().SetText("LogCurrentEngineVersion", version);
    return false;
}

string PlayerDataStore::GetCountryCode() { return Stored().GetText("country_code"); }
void PlayerDataStore::SetCountryCode(const string& code) { Stored().SetText("country_code", code); }

bool PlayerDataStore::IsLatencyDialogShown() { return Stored().GetInt("is-show-dialog-adjust-latency-audio") > 0; }
void PlayerDataStore::SetLatencyDialogShown(bool isShown) {
    Stored().SetInt("is-show-dialog-adjust-latency-audio", isShown);
}

std::vector<BackupData> PlayerDataStore::GetBackupData() {
    const auto songs = The<Session>().SongEntries();
    std::vector<string> weekIds;
    for (const auto& song : songs)
        if (std::ranges::find(weekIds, song.weekId) == weekIds.end()) weekIds.push_back(song.weekId);

    std::vector<BackupData> all;
    const auto add = [&](const string& key) { all.push_back(BackupData::Create(key, TypeCode::Int32)); };
    for (std::size_t i = 0; i < NamesOf(GameMode()).size(); ++i) {
        const auto mode = GameMode(i);
        for (const auto& song : songs) {
            add(InMode("unlock_song_", mode, song.id));
            add(InMode("high_score_", mode, song.id));
        }
        for (const string& weekId : weekIds) {
            add(OfWeek("WeekUnlock-", mode, weekId));
            add(OfWeek("WeekComplete-", mode, weekId));
        }
    }
    add("PlayerCoin");
    return all;
}

}
