#include "game/core/analytics_event_hub.h"
#include "engine/base/service.h"
#include "engine/device/analytics.h"

namespace turnsong {
using namespace engine;

static void Note(const std::string& name, int value = 0) { The<Analytics>().Note(name, value); }

// ---- the game

void CustomGameEventTracker::SendDesignEvent(const std::string& eventName, int value) const { Note(eventName, value); }
void CustomGameEventTracker::OnCollectedAchievement(const std::string& achievementId) const {
    Note("ICustomGameEvent:OnCollectedAchievement:" + achievementId);
}
void CustomGameEventTracker::OnSongDataFromBackup(const std::string& fileName) const {
    Note("Download:SongData:FromBackup:" + fileName);
}

void CustomGameEventTracker::OnLevelStart(const std::string& progressionName) const {
    Note("Start:" + progressionName);
}
void CustomGameEventTracker::OnLevelComplete(const std::string& progressionName, int score) const {
    Note("Complete:" + progressionName, score);
}
void CustomGameEventTracker::OnLevelFail(const std::string& progressionName, int score) const {
    Note("Fail:" + progressionName, score);
}

// ---- banners, free play, buttons

void BannerAdsEventTracker::OnBannerClicked(const std::string& adsId) const { Note("BannerAds:Click-" + adsId); }

void FreePlayEventTracker::OnBotPlay(const std::string& text) const { Note("FreePlay:BotPlay::" + text); }
void FreePlayEventTracker::OnCustomTime(const std::string& text) const { Note("FreePlay:CustomTime::" + text); }

void NavigationMenuTracker::OnClick(const std::string& label) const { Note("INavigationMenu:click:" + label); }

// ---- challenges

static void NoteChallenge(const std::string& event, const std::string& challenge, const std::string& achievement,
                          const std::string& ending = "") {
    Note("IChallengeEvent:" + event + ":" + challenge + ":" + achievement + ending);
}

void ChallengeEventTracker::OnStartedChallenge(Id challenge, Id achievement) const {
    NoteChallenge("OnStartedChallenge", challenge, achievement);
}
void ChallengeEventTracker::OnChallengeCollected(Id challenge, Id achievement) const {
    NoteChallenge("OnChallengeCollected", challenge, achievement);
}
void ChallengeEventTracker::OnWatchAdsToGetOver(Id challenge, Id achievement) const {
    NoteChallenge("OnWatchAdsToGetOver", challenge, achievement);
}
void ChallengeEventTracker::OnWatchAdsToPlay(Id challenge, Id achievement) const {
    NoteChallenge("OnWatchAdsToPlay", challenge, achievement);
}
void ChallengeEventTracker::OnChallengeFailed(Id challenge, Id achievement) const {
    NoteChallenge("OnChallengeFailed", challenge, achievement);
}
void ChallengeEventTracker::OnBrokeChallengePlaying(Id challenge, Id achievement) const {
    NoteChallenge("OnBrokeChallenge", challenge, achievement, ":playing");
}
void ChallengeEventTracker::OnBrokeChallengeEndGame(Id challenge, Id achievement) const {
    NoteChallenge("OnBrokeChallenge", challenge, achievement, ":endGame");
}

}
