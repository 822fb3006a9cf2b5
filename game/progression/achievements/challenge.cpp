#include "game/progression/achievements/challenge.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/store/resources.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/content_fault.h"
#include "game/core/mode_table.h"
#include "game/core/storage_registry.h"
#include "game/progression/achievements/composite_filters.h"
#include "game/progression/activity/game_activity_center.h"
#include <algorithm>

namespace turnsong {

REGISTER(BaseChallenge)
REGISTER(ChallengeRoadMap)
STAND_IN(ChallengeRoadMap, std::make_shared<ChallengeRoadMap>)
REGISTER(PlayingChallenge)
REGISTER(ChallengeEventHandler)

bool BaseChallenge::IsGotOver() const {
    const auto isSolved = [&](const auto& achievement) { return achievement->IsCompletedIn(id); };
    return std::ranges::any_of(challengeAchievements, isSolved) ||
           StorageRegistry::Instance().GetChallengeStorage().AreAllChallengesUnlocked();
}

// ---- the road map

ChallengePtr ChallengeRoadMap::StartChallenge() {
    if (!std::exchange(isLinked, true)) Link();
    return challenges.empty() ? nullptr : challenges.front();
}

ChallengePtr ChallengeRoadMap::Find(const std::string& id) const {
    const auto found = std::ranges::find(challenges, id, &BaseChallenge::id);
    return found == challenges.end() ? nullptr : *found;
}

static std::string FaultOf(const std::shared_ptr<ChallengeAchievement>& achievement) {
    if (!achievement) return "there is none";
    if (achievement->id.empty()) return "has no id";
    if (!achievement->songFilter) return "has no song";
    for (const GameMode mode : achievement->GameModes())
        if (ModeOf(mode).challengeScene.empty()) return Format("the mode {} has no challenges", NameOf(mode));
    return FaultIn(achievement->filters, false);
}

void ChallengeRoadMap::Link() {
    std::erase(challenges, nullptr);
    for (const ChallengePtr& challenge : challenges) {
        if (Find(challenge->id) != challenge) LogContentFault(*this, "challenges", "two have the id " + challenge->id);
        const std::string place = "challenges/" + challenge->id;
        auto& tasks = challenge->challengeAchievements;
        std::erase_if(tasks, [&](const auto& achievement) {
            const std::string fault = FaultOf(achievement);
            if (!fault.empty()) LogContentFault(*this, place + "/challengeAchievements", fault);
            return !fault.empty();
        });
        if (tasks.empty()) LogContentFault(*this, place + "/challengeAchievements", "is empty, so nobody can pass it");
    }
    if (challenges.empty()) return;
    std::vector<const BaseChallenge*> way;
    LinkFrom(*challenges.front(), way);
    for (const ChallengePtr& challenge : challenges) {
        const auto leadsHere = [&](const ChallengePtr& other) {
            return std::ranges::find(other->nextChallenges, challenge) != other->nextChallenges.end();
        };
        if (challenge != challenges.front() && std::ranges::none_of(challenges, leadsHere))
            LogContentFault(*this, "challenges/" + challenge->id, "isn't on the map, because no other one leads to it");
    }
}

void ChallengeRoadMap::LinkFrom(BaseChallenge& challenge, std::vector<const BaseChallenge*>& way) {
    if (challenge.HasNextChallenge()) return; // already linked, because another path leads here, too
    way.push_back(&challenge);
    for (const std::string& id : challenge.next) {
        const ChallengePtr follower = Find(id);
        const bool isCircle = std::ranges::find(way, follower.get()) != way.end();
        if (!follower || isCircle) {
            const char* what = isCircle ? "{} leads in a circle" : "there is no challenge {}";
            LogContentFault(*this, "challenges/" + challenge.id + "/next", Format(what, id));
            continue;
        }
        challenge.nextChallenges.push_back(follower);
        LinkFrom(*follower, way);
    }
    way.pop_back();
}

// ---- the current challenge

void PlayingChallenge::Set(ChallengePtr played, std::shared_ptr<ChallengeAchievement> task) {
    challenge = std::move(played);
    achievement = std::move(task);
}

bool PlayingChallenge::Check(const GameActivity& activity) {
    if (!achievement->Check(activity)) return false;
    achievement->RecordPassedByPlayIn(challenge->id);
    AnalyticsEventHub::ChallengeEvents.OnChallengeCollected(challenge->id, achievement->id);
    return true;
}

// ---- watching the play

void ChallengeEventHandler::Start() {
    lastBefore = GameActivity::newestEventId;
    GameActivityCenter::Instance().Register(*this);
}

void ChallengeEventHandler::Gone() { GameActivityCenter::Instance().Unregister(*this); }

bool ChallengeEventHandler::Accepts(const GameActivity& activity) const {
    return activity.EventId > lastBefore && IsOneOf<MatchProgressActivity, FinishedGameActivity>(this, activity);
}

void ChallengeEventHandler::Handle(const GameActivity& activity) {
    PlayingChallenge& playing = PlayingChallenge::Instance();
    if (!playing.challenge) return;
    if (const auto* progress = dynamic_cast<const MatchProgressActivity*>(&activity)) {
        if (!playing.IsBroken(*progress->Recorder)) return;
        GameActivityCenter::Instance().PushActivity(
            std::make_shared<ChallengeActivity>(playing.challenge, progress->Recorder));
        AnalyticsEventHub::ChallengeEvents.OnBrokeChallengePlaying(playing.challenge->id, playing.achievement->id);
    } else if (!playing.Check(activity)) {
        AnalyticsEventHub::ChallengeEvents.OnBrokeChallengeEndGame(playing.challenge->id, playing.achievement->id);
    }
}

}
