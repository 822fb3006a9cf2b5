#include "game/core/player_data_store.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"
#include "game/core/session.h"
#include <algorithm>

namespace turnsong {

using std::string;

static constexpr Stored<int, string> OldSongAdsWatched{"ads_song_{}"}; // see OldSongUnlock

SongStorageMode::SongStorageMode(GameMode mode) : string(NameOf(ModeOf(mode).isPractice ? GameMode::FreePlay : mode)) {}

void PlayerDataStore::ResetFlags() {
    IsDebugMode = IsFirstTutorialPlay = IsFreeRevivalUsed = IsLoginBonusPopupShown = false;
    IsNewSession = true;
}

// ---- songs

bool PlayerDataStore::AreSongsFreeOfAds() { return GameConfig::NUMBER_ADS_TO_UNLOCK_SONG <= 0; }

bool PlayerDataStore::HasSongUnlock(GameMode mode, const string& songId) {
    return std::max(SongUnlock(mode, songId), OldSongUnlock(GetLegacySongKey(mode, songId))) > 0;
}

bool PlayerDataStore::IsSongIdUnlocked(GameMode mode, const string& songId) {
    return AreSongsFreeOfAds() || HasSongUnlock(mode, songId);
}

int PlayerDataStore::GetSongAdsWatched(GameMode mode, const string& songId) {
    return std::max(SongAdsWatched(mode, songId), OldSongAdsWatched(GetLegacySongKey(mode, songId)));
}

string PlayerDataStore::GetLegacySongKey(GameMode mode, const string& songId) {
    return Format(ModeOf(mode).oldSongKey, songId);
}

// ---- the character test

bool PlayerDataStore::IsCharacterTestSongUnlocked(const string& songId, const string& characterId) {
    const string oldKey = GetLegacyCharacterTestKey(songId, characterId);
    return AreSongsFreeOfAds() || std::max(CharacterTestSongUnlock(songId, characterId), OldSongUnlock(oldKey)) > 0;
}

int PlayerDataStore::GetCharacterTestSongAdsWatched(const string& songId, const string& characterId) {
    const string oldKey = GetLegacyCharacterTestKey(songId, characterId);
    return std::max(CharacterTestSongAdsWatched(songId, characterId), OldSongAdsWatched(oldKey));
}

// ---- high scores

int PlayerDataStore::GetHighScore(GameMode mode, const string& scoreKey) {
    return std::max(HighScore(mode, scoreKey), OldHighScore(GetLegacyHighScoreKey(mode, scoreKey)));
}

bool PlayerDataStore::SetHighScoreIfHigher(GameMode mode, const string& scoreKey, int score) {
    if (GetHighScore(mode, scoreKey) >= score) return false;
    HighScore.Set(mode, scoreKey, score);
    return true;
}

string PlayerDataStore::GetLegacyHighScoreKey(GameMode mode, const string& scoreKey) {
    return Format(ModeOf(mode).oldScoreKey, scoreKey);
}

// ---- cosmetics

std::array<string, 3> PlayerDataStore::GetNoteColorKeys(const string& noteKey) {
    return {NoteRed.Key(noteKey), NoteGreen.Key(noteKey), NoteBlue.Key(noteKey)};
}

Color PlayerDataStore::GetNoteColor(const string& noteKey) {
    return {NoteRed(noteKey), NoteGreen(noteKey), NoteBlue(noteKey), 1};
}

void PlayerDataStore::SetNoteColor(const string& noteKey, Color color) {
    NoteRed.Set(noteKey, color.r);
    NoteGreen.Set(noteKey, color.g);
    NoteBlue.Set(noteKey, color.b);
}

// ---- other markers

namespace {
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr std::int64_t MAX_TICKS = 100LL * 366 * 24 * 3600 * 10'000'000; // a hundred years, so that no date overflows
}

static constexpr Stored<string> DebugTimeOffset{"debug-offset-time"}, AppVersion{"LogCurrentEngineVersion"};

Date::duration PlayerDataStore::GetDebugTimeOffset() {
    const std::int64_t ticks = ReadInteger(DebugTimeOffset()).value_or(0);
    if (ticks < -MAX_TICKS || ticks > MAX_TICKS) return {};
    return Ticks(ticks);
}

void PlayerDataStore::SetDebugTimeOffset(Date::duration offset) {
    const std::int64_t ticks = std::chrono::duration_cast<Ticks>(offset).count();
    DebugTimeOffset.Set(ticks == 0 ? "" : std::to_string(ticks));
}

bool PlayerDataStore::CheckAndStoreAppVersion() {
    const string& version = The<Device>().version;
    if (AppVersion() == version) return true;
    AppVersion.Set(version);
    return false;
}

std::vector<BackupData> PlayerDataStore::GetBackupData() {
    const auto songs = The<Session>().SongEntries();
    std::vector<string> weekIds;
    for (const auto& song : songs)
        if (std::ranges::find(weekIds, song.weekId) == weekIds.end()) weekIds.push_back(song.weekId);

    std::vector<BackupData> all;
    for (GameMode mode : AllModes()) {
        for (const auto& song : songs) {
            all.push_back(SongUnlock.Backup(mode, song.id));
            all.push_back(HighScore.Backup(mode, song.id));
        }
        for (const string& weekId : weekIds) {
            all.push_back(IsWeekUnlocked.Backup(mode, weekId));
            all.push_back(IsWeekCompleted.Backup(mode, weekId));
        }
    }
    all.push_back(GetCoins.Backup());
    return all;
}

}
