#pragma once
#include "engine/base/clock.h"
#include "game/core/application_storage.h"
#include "game/core/stored.h"

// The smaller storage groups. StorageRegistry gives access to them.
namespace turnsong {

// Which achievements of each challenge the player has passed ("got over"), by playing or by watching an ad.
class ChallengeStorage : public ApplicationStorage {
public:
    static constexpr Stored<bool, Id, Id> IsGotOver{"ChallengeStorage_GetOver_{}_{}"};
    static constexpr Stored<bool, Id, Id> IsGotOverByAds{"ChallengeStorage_GetOverByAds_{}_{}"};
    static constexpr Stored<bool> AreAllChallengesUnlocked{"UnlockAllChallengeKey"}; // if true, all count as passed

    void SetGotOver(const Id& challenge, const Id& achievement) { IsGotOver.Set(challenge, achievement, true); }
    void SetGotOverByAds(const Id& challenge, const Id& achievement) {
        IsGotOverByAds.Set(challenge, achievement, true);
    }
    void ClearGotOverByAds(const Id& challenge, const Id& achievement) { // call when the player passes it by playing
        IsGotOverByAds.Set(challenge, achievement, false);
    }
    void UnlockAllChallenges() { AreAllChallengesUnlocked.Set(true); }
};

// Which intro videos the player has seen, by URL.
class GameIntroStorage : public ApplicationStorage {
public:
    static constexpr Stored<bool, std::string> IsIntroSeen{"gameintro-{}"};
    void SetIntroSeen(const std::string& url) { IsIntroSeen.Set(url, true); }
};

// What achievements store between runs.
class AchievementStorage : public ApplicationStorage {
public:
    static constexpr Stored<bool, Id> IsCollected{"AchievementStorage_Collected_{}"};
    void SetCollected(const Id& achievement);
    static constexpr Stored<int, Id> GetCounter{"AchievementCounterKey_{}"};
    void IncreaseCounter(const Id& achievement) { GetCounter.Add(achievement, 1); }

    // For each story week, the songs whose latest run had few enough misses. All achievements share these lists.
    std::vector<std::string> GetNoMissSongs(int week) const;
    std::vector<std::string> AddNoMissSong(int week, const std::string& songId); // returns the new list
    void RemoveNoMissSong(int week, const std::string& songId);
};

// When each downloaded file was cached, in UTC. The name of a file is its URL.
class CachedAssetStorage : public ApplicationStorage {
public:
    bool IsExpired(const std::string& name) const; // true after NUM_HOUR_EXPIRE_SONGDATA hours
    bool IsExpired(const std::string& name, int hours) const;
    void SetCacheTime(Date utc, const std::string& name);
};

class GeneralStorage : public ApplicationStorage {
public:
    static constexpr Stored<bool, std::string> IsHardModeUnlocked{"{}-hard-mode-unlock"};
    static constexpr StoredWriter SetHardModeUnlocked{IsHardModeUnlocked};
};

}
