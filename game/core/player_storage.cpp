#include "game/core/player_storage.h"
#include "engine/device/device.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/resource_families.h"
#include "game/core/session.h"
#include "game/core/time_stamp.h"
#include <cmath>

namespace turnsong {

std::string PlayerStorage::EventId() { return IsProvided<Session>() ? The<Session>().EventId() : ""; }

void PlayerStorage::ResetInUseCharacters() {
    for (const char* singer : {ItemKind::SINGER, ItemKind::OPPONENT, ItemKind::COMPANION}) InUse.Delete(singer);
}

static std::string MadeOnce(const Stored<std::string>& id) {
    if (id().empty()) id.Set(MakeUuid());
    return id();
}
std::string PlayerStorage::GetBackupDataId() { return MadeOnce({"GetBackupDataIdKey"}); }
std::string PlayerStorage::GetBoardPlayerId() { return MadeOnce(BoardPlayerId); }

// ---- downloads

static constexpr Stored<std::string> SongDataTime{"CachedSongDataKey"}, SongDataAdsTime{"CachedSongDataAdsKey"};
static constexpr Stored<std::string, std::string> SongAssetTime{"SongAssetKey_{}"};

// Stores the time of a download. Date() removes the stored time, so that the download counts as expired.
static void Stamp(const Stored<std::string>& value, Date time) {
    if (time == Date()) value.Delete();
    else value.Set(StampOf(time));
}

// Returns true if the time is missing, or more than `hours` ago. Also if it is that far in the future: the clock must
// have been wrong, and otherwise nothing would be downloaded until then.
static bool IsOlderThan(int hours, const Stored<std::string>& value) {
    const auto age = HoursSince(value(), The<Clock>().LocalNow());
    return !age || std::abs(*age) > hours;
}

bool PlayerStorage::IsSongDataExpired() const {
    return IsOlderThan(GameConfig::NUM_HOUR_EXPIRE_SONGDATA, SongDataTime);
}
void PlayerStorage::SetSongDataCachedTime(Date time) { Stamp(SongDataTime, time); }

bool PlayerStorage::IsSongDataAdsExpired() const {
    return IsOlderThan(GameConfig::NUM_HOUR_EXPIRE_SONGDATA_ADS, SongDataAdsTime);
}
void PlayerStorage::SetSongDataAdsCachedTime(Date time) { Stamp(SongDataAdsTime, time); }

bool PlayerStorage::IsSongAssetExpired(const std::string& songId) const {
    const std::string stamp = SongAssetTime(songId);
    const auto age = HoursSince(stamp, The<Clock>().LocalNow());
    if (!age) return !stamp.empty();
    DebugLog::Log("IsSongAssetExpired  {} : {} - {}", songId, *age, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA);
    return *age > GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA;
}
void PlayerStorage::SetSongAssetCachedTime(const std::string& songId, Date time) {
    SongAssetTime.Set(songId, StampOf(time));
}
void PlayerStorage::DeleteSongAssetCachedTime(const std::string& songId) { SongAssetTime.Delete(songId); }

std::vector<BackupData> PlayerStorage::GetBackupData() const {
    return {GetPlayerAvatarId.Backup(), WeekUnlock.Backup(EventId()), NoteUpWeekUnlock.Backup(EventId()),
            GetPlayerName.Backup()};
}

}
