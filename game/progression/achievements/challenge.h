#pragma once
#include "game/core/singleton.h"
#include "game/progression/achievements/challenge_achievement.h"

namespace turnsong {

class BaseChallenge;
using ChallengePtr = CheckedPtr<BaseChallenge>;

// A stop on the road map, with a few tasks. Solving one of them is enough to pass it, and to unlock the next stops.
class BaseChallenge : public Asset {
public:
    std::string id; // a part of the keys under which the player's progress is stored
    std::vector<std::shared_ptr<ChallengeAchievement>> challengeAchievements;
    std::vector<std::string> next; // ids of the challenges that it leads to

    std::vector<ChallengePtr> nextChallenges; // the challenges of `next`; set by the road map
    bool CanPlay = false;                     // whether it is unlocked; set by the code that shows the map

    bool HasNextChallenge() const { return !nextChallenges.empty(); }
    bool IsGotOver() const;
    bool Locked() const { return !CanPlay && !IsGotOver(); }

    FIELDS(BaseChallenge, Asset, id, challengeAchievements, next)
};

// A directed graph of challenges, without cycles.
class ChallengeRoadMap : public Asset {
public:
    std::vector<ChallengePtr> challenges; // the way begins at the first one

    ChallengePtr StartChallenge(); // null if there are no challenges

private:
    void Link();
    void LinkFrom(BaseChallenge&, std::vector<const BaseChallenge*>& way);
    ChallengePtr Find(const std::string& id) const;

    bool isLinked = false;

    FIELDS(ChallengeRoadMap, Asset, challenges)
};

// The task that is being played, or was played last. Kept from scene to scene.
class PlayingChallenge : public Singleton<PlayingChallenge> {
public:
    ChallengePtr challenge; // null until the first one is played
    std::shared_ptr<ChallengeAchievement> achievement;
    float verticalMapScrollValue = 0; // where the player left the road map

    void Set(ChallengePtr, std::shared_ptr<ChallengeAchievement>);
    bool Check(const GameActivity&); // returns whether the play has solved the task, and stores that
    bool IsBroken(const MatchRecorder& record) const { return achievement->IsBroken(record); }

    FIELDS(PlayingChallenge, Component)
};

// The data of a ChallengeActivity, for filters.
struct MatchActivityData : IFilterContext {
    MatchActivityData(std::shared_ptr<const MatchRecorder> record, ChallengePtr challenge)
        : Recorder(std::move(record)), Challenge(std::move(challenge)) {}

    const std::shared_ptr<const MatchRecorder> Recorder;
    const ChallengePtr Challenge;
};

// Reports that the current play can't solve the challenge any more.
class ChallengeActivity : public PlayActivity {
public:
    ChallengeActivity(ChallengePtr challenge, std::shared_ptr<const MatchRecorder> record)
        : PlayActivity(std::move(record)), Challenge(std::move(challenge)) {}

    const ChallengePtr Challenge;

    std::unique_ptr<IFilterContext> Context() const override {
        return std::make_unique<MatchActivityData>(Recorder, Challenge);
    }
};

// Watches the play of a challenge: reports when it can't be solved any more, and stores when it is solved. Each scene
// in which challenges are played has one of these.
class ChallengeEventHandler : public Component, public IGameActivityHandler {
public:
    bool Accepts(const GameActivity&) const override;
    void Handle(const GameActivity&) override;

protected:
    void Start() override;
    void Gone() override;

private:
    std::uint64_t lastBefore = 0; // newest EventId before this scene; activities up to it are ignored

    FIELDS(ChallengeEventHandler, Component)
};

}
