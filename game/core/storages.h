#pragma once
#include "engine/base/clock.h"
#include "game/core/application_storage.h"
#include "game/core/stored.h"

// The smaller storage groups. See storage_registry.h for the way to them.
namespace turnsong {

// Which achievements of which challenges the player has got over, by playing or by watching an ad.
class ChallengeStorage : public ApplicationStorage {
public:
    static constexpr Stored<bool, Id, Id> IsGotOver{"ChallengeStorage_GetOver_{}_{}"};
    static constexpr Stored<bool, Id, Id> IsGotOverByAds{"ChallengeStorage_GetOverByAds_{}_{}"};
    static constexpr Stored<bool> AreAllChallengesUnlocked{"UnlockAllChallengeKey"}; // every one counts as got over

    void SetGotOver(const Id& challenge, const Id& achievement) { IsGotOver.Set(challenge, achievement, true); }
    void SetGotOverByAds(const Id& challenge, const Id& achievement) {
        IsGotOverByAds.Set(challenge, achievement, true);
    }
    void ClearGotOverByAds(const Id& challenge, const Id& achievement) { // by play
        IsGotOverByAds.Set(challenge, achievement, false);
    }
    void UnlockAllChallenges() { AreAllChallengesUnlocked.Set(true); }
};

// Which intro videos the player has seen. The address of the video tells them apart.
class GameIntroStorage : public ApplicationStorage {
public:
    static constexpr Stored<bool, std::string> IsIntroSeen{"gameintro-{}"};
    void SetIntroSeen(const std::string& url) { IsIntroSeen.Set(url, true); }
};

// What achievements remember from run to run.
class AchievementStorage : public ApplicationStorage {
public:
    static constexpr Stored<bool, Id> IsCollected{"AchievementStorage_Collected_{}"};
    void SetCollected(const Id& achievement);
    static constexpr Stored<int, Id> GetCounter{"AchievementCounterKey_{}"};
    void IncreaseCounter(const Id& achievement) { GetCounter.Add(achievement, 1); }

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
    static constexpr Stored<bool, std::string> IsHardModeUnlocked{"{}-hard-mode-unlock"};
    static constexpr StoredWriter SetHardModeUnlocked{IsHardModeUnlocked};
};

}
