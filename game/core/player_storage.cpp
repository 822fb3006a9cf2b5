#include "game/core/player_storage.h"
#include "engine/device/device.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/session.h"
#include "game/core/time_stamp.h"

namespace turnsong {

namespace {

std::string EventId() { return IsProvided<Session>() ? The<Session>().EventId() : ""; }
std::string WeekUnlockKey() { return EventId() + "current-week-unlock"; }
std::string NoteUpWeekUnlockKey() { return "current-week-unlock_" + EventId() + "note-up"; }

// A time that is unknown has expired.
void Stamp(const std::string& key, Date time) {
    if (time == Date()) ApplicationStorage::DeleteValue(key);
    else ApplicationStorage::SetValue(key, StampOf(time));
}

bool IsOlderThan(int hours, const std::string& key) {
    const auto age = HoursSince(ApplicationStorage::GetTypedValue(key, std::string()), The<Clock>().LocalNow());
    return !age || *age > hours;
}

}

void PlayerStorage::ResetInUseCharacters() {
    for (const char* key : {"InUseCharacter", "OP-InUseCharacter", "GF-InUseCharacter"}) DeleteValue(key);
}

int PlayerStorage::GetWeekUnlock() const { return GetTypedValue(WeekUnlockKey(), 0); }
void PlayerStorage::SetWeekUnlock(int week) { SetValue(WeekUnlockKey(), week); }
int PlayerStorage::GetNoteUpWeekUnlock() const { return GetTypedValue(NoteUpWeekUnlockKey(), 0); }
void PlayerStorage::SetNoteUpWeekUnlock(int week) { SetValue(NoteUpWeekUnlockKey(), week); }

std::string PlayerStorage::GetBackupDataId() {
    const std::string key = "GetBackupDataIdKey";
    if (GetTypedValue(key, std::string()).empty()) SetValue(key, MakeUuid());
    return GetTypedValue(key, std::string());
}

bool PlayerStorage::IsSongDataExpired() const {
    return IsOlderThan(GameConfig::NUM_HOUR_EXPIRE_SONGDATA, "CachedSongDataKey");
}
void PlayerStorage::SetSongDataCachedTime(Date time) { Stamp("CachedSongDataKey", time); }

bool PlayerStorage::IsSongDataAdsExpired() const {
    return IsOlderThan(GameConfig::NUM_HOUR_EXPIRE_SONGDATA_ADS, "CachedSongDataAdsKey");
}
void PlayerStorage::SetSongDataAdsCachedTime(Date time) { Stamp("CachedSongDataAdsKey", time); }

bool PlayerStorage::IsSongAssetExpired(const std::string& songId) const {
    const std::string stamp = GetTypedValue("SongAssetKey_" + songId, std::string());
    const auto age = HoursSince(stamp, The<Clock>().LocalNow());
    if (!age) return !stamp.empty();
    DebugLog::Log("IsSongAssetExpired  {} : {} - {}", songId, *age, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA);
    return *age > GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA;
}
void PlayerStorage::SetSongAssetCachedTime(const std::string& songId, Date time) {
    SetValue("SongAssetKey_" + songId, StampOf(time));
}
void PlayerStorage::DeleteSongAssetCachedTime(const std::string& songId) { DeleteValue("SongAssetKey_" + songId); }

std::vector<BackupData> PlayerStorage::GetBackupData() const {
    return {BackupData::Create("PlayerAvatarIdKey", TypeCode::String),
            BackupData::Create(WeekUnlockKey(), TypeCode::Int32),
            BackupData::Create(NoteUpWeekUnlockKey(), TypeCode::Int32),
            BackupData::Create("PlayerNameKey", TypeCode::String)};
}

}
