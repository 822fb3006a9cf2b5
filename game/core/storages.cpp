#include "game/core/storages.h"
#include "engine/base/log.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/common_extensions.h"
#include "game/core/game_config.h"
#include "game/core/time_stamp.h"
#include <algorithm>
#include <cmath>

namespace turnsong {

using std::string;

// ---- achievements

void AchievementStorage::SetCollected(const Id& achievement) {
    IsCollected.Set(achievement, true);
    AnalyticsEventHub::GameEvents.OnCollectedAchievement(achievement);
}

static constexpr Stored<string, int> NoMissSongs{"NoMissedSongsInWeekKey_{}"}; // by week

std::vector<string> AchievementStorage::GetNoMissSongs(int week) const {
    return CommonExtensions::SplitIds(NoMissSongs(week));
}

std::vector<string> AchievementStorage::AddNoMissSong(int week, const string& songId) {
    std::vector<string> songs = GetNoMissSongs(week);
    if (songId.empty()) return songs;
    std::vector<string> once;
    songs.push_back(songId);
    for (const string& song : songs)
        if (std::ranges::find(once, song) == once.end()) once.push_back(song);
    NoMissSongs.Set(week, CommonExtensions::JoinIds(once));
    return once;
}

void AchievementStorage::RemoveNoMissSong(int week, const string& songId) {
    if (songId.empty()) return;
    std::vector<string> songs = GetNoMissSongs(week);
    std::erase(songs, songId);
    NoMissSongs.Set(week, CommonExtensions::JoinIds(songs));
}

// ---- cached files

static constexpr Stored<string, string> CacheTime{"CachedAssetDataKey/{}"};
static string FileOf(const string& name) { return CommonExtensions::RemoveInvalidFileChars(name); }

bool CachedAssetStorage::IsExpired(const string& name) const {
    return IsExpired(name, GameConfig::NUM_HOUR_EXPIRE_SONGDATA);
}

bool CachedAssetStorage::IsExpired(const string& name, int hours) const {
    const string stamp = CacheTime(FileOf(name));
    const auto age = HoursSince(stamp, The<Clock>().UtcNow());
    if (!age) return true;
    LogInfo("Cache asset time: {}, {}", stamp, *age);
    return std::abs(*age) > hours; // a time far in the future means that the clock was wrong
}

void CachedAssetStorage::SetCacheTime(Date utc, const string& name) { CacheTime.Set(FileOf(name), StampOf(utc)); }

}
