#pragma once
#include "engine/base/clock.h"
#include "game/core/application_storage.h"

// The smaller storage groups. See storage_registry.h for the way to them.
namespace turnsong {

// Which achievements of which challenges the player has got over, by playing or by watching an ad.
class ChallengeStorage : public ApplicationStorage {
public:
    void SetGotOver(const std::string& challengeId, const std::string& achievementId);
    bool IsGotOver(const std::string& challengeId, const std::string& achievementId) const;
    void SetGotOverByAds(const std::string& challengeId, const std::string& achievementId);
    bool IsGotOverByAds(const std::string& challengeId, const std::string& achievementId) const;
    void ClearGotOverByAds(const std::string& challengeId, const std::string& achievementId); // by play
    void UnlockAllChallenges(); // every challenge counts as got over
    bool AreAllChallengesUnlocked() const;
};

// Which intro videos the player has seen. The address of the video tells them apart.
class GameIntroStorage : public ApplicationStorage {
public:
    bool IsIntroSeen(const std::string& url) const { return GetTypedValue("gameintro-" + url, 0) != 0; }
    void SetIntroSeen(const std::string& url) { SetValue("gameintro-" + url, 1); }
};

// What achievements remember from run to run.
class AchievementStorage : public ApplicationStorage {
public:
    bool IsCollected(const std::string& achievementId) const;
    void SetCollected(const std::string& achievementId);
    int GetCounter(const std::string& achievementId) const;
    void IncreaseCounter(const std::string& achievementId);

    // The songs of a story week that were last played well enough. All achievements share a week's list.
    std::vector<std::string> GetNoMissSongs(int week) const;
    std::vector<std::string> AddNoMissSong(int week, const std::string& songId); // the list as it is then
    void RemoveNoMissSong(int week, const std::string& songId);
};

// When each downloaded file was cached, in UTC. Files are named by their address.
class CachedAssetStorage : public ApplicationStorage {
public:
    bool IsExpired(const std::string& name) const; // after the hours that hold for song data
    bool IsExpired(const std::string& name, int hours) const;
    void SetCacheTime(Date utc, const std::string& name);
};

class GeneralStorage : public ApplicationStorage {
public:
    void SetHardModeUnlocked(const std::string& key, bool isUnlocked) {
        SetValue(key + "-hard-mode-unlock", int(isUnlocked));
    }
    bool IsHardModeUnlocked(const std::string& key) const { return GetTypedValue(key + "-hard-mode-unlock", 0) == 1; }
};

}
