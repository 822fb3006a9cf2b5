#pragma once
#include "game/core/singleton.h"
#include "game/progression/achievements/challenge_achievement.h"

namespace turnsong {

class BaseChallenge;
using ChallengePtr = std::shared_ptr<BaseChallenge>;

// A stop on the road map, with a few tasks. One that is solved gets the player over it, and opens the next ones.
class BaseChallenge : public Asset {
public:
    std::string id; // of its stored values
    std::vector<std::shared_ptr<ChallengeAchievement>> challengeAchievements;
    std::vector<std::string> next; // ids of those that it leads to

    std::vector<ChallengePtr> nextChallenges; // those of `next`, as the road map has found them
    bool CanPlay = false;                     // open, though not got over: set by who draws the map

    bool HasNextChallenge() const { return !nextChallenges.empty(); }
    bool IsGotOver() const;
    bool Locked() const { return !CanPlay && !IsGotOver(); }

    FIELDS(BaseChallenge, Asset, id, challengeAchievements, next)
};

// A way of challenges that forks and joins, but never leads in a circle.
class ChallengeRoadMap : public Asset {
public:
    std::vector<ChallengePtr> challenges; // the way begins at the first one

    ChallengePtr StartChallenge(); // none if there are no challenges

private:
    void Link();
    void LinkFrom(BaseChallenge&, std::vector<const BaseChallenge*>& way);
    ChallengePtr Find(const std::string& id) const;

    bool isLinked = false;

    FIELDS(ChallengeRoadMap, Asset, challenges)
};

// The task that is played, or was played last. It lasts from scene to scene.
class PlayingChallenge : public Singleton<PlayingChallenge> {
public:
    ChallengePtr challenge; // none until the first one is played
    std::shared_ptr<ChallengeAchievement> achievement;
    float verticalMapScrollValue = 0; // where the road map was left

    void Set(ChallengePtr, std::shared_ptr<ChallengeAchievement>);
    bool Check(const GameActivity&); // whether the play has solved it; if so, that is stored
    bool IsBroken(const MatchRecorder& record) const { return achievement->IsBroken(record); }

    FIELDS(PlayingChallenge, Component)
};

// What is seen of a challenge that a play has broken.
struct MatchActivityData : IFilterContext {
    MatchActivityData(std::shared_ptr<const MatchRecorder> record, ChallengePtr challenge)
        : Recorder(std::move(record)), Challenge(std::move(challenge)) {}

    const std::shared_ptr<const MatchRecorder> Recorder;
    const ChallengePtr Challenge;
};

// The song that is played can't solve its challenge any more.
class ChallengeActivity : public PlayActivity {
public:
    ChallengeActivity(ChallengePtr challenge, std::shared_ptr<const MatchRecorder> record)
        : PlayActivity(std::move(record)), Challenge(std::move(challenge)) {}

    const ChallengePtr Challenge;

    std::unique_ptr<IFilterContext> Context() const override {
        return std::make_unique<MatchActivityData>(Recorder, Challenge);
    }
};

// Watches the play of a challenge: tells when it is broken, and stores that it is solved. A scene in which challenges
// are played has one.
class ChallengeEventHandler : public Component, public IGameActivityHandler {
public:
    bool Accepts(const GameActivity&) const override;
    void Handle(const GameActivity&) override;

protected:
    void Start() override;
    void Gone() override;

private:
    std::uint64_t lastBefore = 0; // news of earlier plays may still wait for others

    FIELDS(ChallengeEventHandler, Component)
};

}
