#include "game/core/storages.h"
#include "engine/base/log.h"
#include "engine/device/analytics.h"
#include "game/core/common_extensions.h"
#include "game/core/game_config.h"
#include "game/core/time_stamp.h"
#include <algorithm>

namespace turnsong {

using std::string;

// ---- challenges

namespace {
string GotOverKey(const string& challengeId, const string& achievementId) {
    return "ChallengeStorage_GetOver_" + challengeId + "_" + achievementId;
}
string GotOverByAdsKey(const string& challengeId, const string& achievementId) {
    return "ChallengeStorage_GetOverByAds_" + challengeId + "_" + achievementId;
}
}

void ChallengeStorage::SetGotOver(const string& challengeId, const string& achievementId) {
    SetValue(GotOverKey(challengeId, achievementId), 1);
}
bool ChallengeStorage::IsGotOver(const string& challengeId, const string& achievementId) const {
    return GetTypedValue(GotOverKey(challengeId, achievementId), 0) == 1;
}
void ChallengeStorage::SetGotOverByAds(const string& challengeId, const string& achievementId) {
    SetValue(GotOverByAdsKey(challengeId, achievementId), 1);
}
bool ChallengeStorage::IsGotOverByAds(const string& challengeId, const string& achievementId) const {
    return GetTypedValue(GotOverByAdsKey(challengeId, achievementId), 0) == 1;
}
void ChallengeStorage::ClearGotOverByAds(const string& challengeId, const string& achievementId) {
    SetValue(GotOverByAdsKey(challengeId, achievementId), 0);
}
void ChallengeStorage::UnlockAllChallenges() { SetValue("UnlockAllChallengeKey", 1); }
bool ChallengeStorage::AreAllChallengesUnlocked() const { return GetTypedValue("UnlockAllChallengeKey", 0) == 1; }

// ---- achievements

bool AchievementStorage::IsCollected(const string& achievementId) const {
    return GetTypedValue("AchievementStorage_Collected_" + achievementId, 0) == 1;
}

void AchievementStorage::SetCollected(const string& achievementId) {
    SetValue("AchievementStorage_Collected_" + achievementId, 1);
    The<Analytics>().Note("ICustomGameEvent:OnCollectedAchievement:" + achievementId);
}

int AchievementStorage::GetCounter(const string& achievementId) const {
    return GetTypedValue("AchievementCounterKey_" + achievementId, 0);
}
void AchievementStorage::IncreaseCounter(const string& achievementId) {
    SetValue("AchievementCounterKey_" + achievementId, GetCounter(achievementId) + 1);
}

namespace {
string NoMissSongsKey(int week) { return Format("NoMissedSongsInWeekKey_{}", week); }
}

std::vector<string> AchievementStorage::GetNoMissSongs(int week) const {
    return CommonExtensions::SplitIds(GetTypedValue(NoMissSongsKey(week), string()));
}

std::vector<string> AchievementStorage::AddNoMissSong(int week, const string& songId) {
    std::vector<string> songs = GetNoMissSongs(week);
    if (songId.empty()) return songs;
    std::vector<string> once;
    songs.push_back(songId);
    for (const string& song : songs)
        if (std::ranges::find(once, song) == once.end()) once.push_back(song);
    SetValue(NoMissSongsKey(week), CommonExtensions::JoinIds(once));
    return once;
}

void AchievementStorage::RemoveNoMissSong(int week, const string& songId) {
    if (songId.empty()) return;
    std::vector<string> songs = GetNoMissSongs(week);
    std::erase(songs, songId);
    SetValue(NoMissSongsKey(week), CommonExtensions::JoinIds(songs));
}

// ---- cached files

namespace {
string CacheKey(const string& name) { return "CachedAssetDataKey/" + CommonExtensions::RemoveInvalidFileChars(name); }
}

bool CachedAssetStorage::IsExpired(const string& name) const {
    return IsExpired(name, GameConfig::NUM_HOUR_EXPIRE_SONGDATA);
}

bool CachedAssetStorage::IsExpired(const string& name, int hours) const {
    const string stamp = GetTypedValue(CacheKey(name), string());
    const auto age = HoursSince(stamp, The<Clock>().UtcNow());
    if (!age) return true;
    LogInfo("Cache asset time: {}, {}", stamp, *age);
    return *age > hours;
}

void CachedAssetStorage::SetCacheTime(Date utc, const string& name) { SetValue(CacheKey(name), StampOf(utc)); }

}
