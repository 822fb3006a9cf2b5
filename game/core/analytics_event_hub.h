#pragma once
#include <string>

namespace turnsong {

// Reports player actions to analytics. The names of the events must not change. An example:
//
//     AnalyticsEventHub::NavigationEvents.OnClick("FreePlay");

struct CustomGameEventTracker {
    void SendDesignEvent(const std::string& eventName, int value) const;
    void OnCollectedAchievement(const std::string& achievementId) const;
    void OnSongDataFromBackup(const std::string& fileName) const;

    // Runs of songs. For their names see SongSceneController::ProgressionName.
    void OnLevelStart(const std::string& progressionName) const;
    void OnLevelComplete(const std::string& progressionName, int score) const;
    void OnLevelFail(const std::string& progressionName, int score) const;
};

struct BannerAdsEventTracker {
    void OnBannerClicked(const std::string& adsId) const;
};

struct ChallengeEventTracker {
    using Id = const std::string&;
    void OnStartedChallenge(Id challenge, Id achievement) const;
    void OnChallengeCollected(Id challenge, Id achievement) const;
    void OnWatchAdsToGetOver(Id challenge, Id achievement) const;
    void OnWatchAdsToPlay(Id challenge, Id achievement) const;
    void OnChallengeFailed(Id challenge, Id achievement) const;
    void OnBrokeChallengePlaying(Id challenge, Id achievement) const;
    void OnBrokeChallengeEndGame(Id challenge, Id achievement) const;
};

struct FreePlayEventTracker {
    void OnBotPlay(const std::string& text) const;
    void OnCustomTime(const std::string& text) const;
};

struct NavigationMenuTracker {
    void OnClick(const std::string& label) const;
};

struct AnalyticsEventHub {
    static constexpr CustomGameEventTracker GameEvents{};
    static constexpr BannerAdsEventTracker BannerEvents{};
    static constexpr ChallengeEventTracker ChallengeEvents{};
    static constexpr FreePlayEventTracker FreePlayEvents{};
    static constexpr NavigationMenuTracker NavigationEvents{};
};

}
