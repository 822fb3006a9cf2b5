#include "game/core/storage_registry.h"
#include "game/progression/achievements/challenge.h"
#include "game/progression/activity/game_activity_center.h"
#include "tests/game/progression/achievements/played.h"

namespace turnsong {

// A road map with a fork, a join, a cycle, a missing challenge and a duplicate id.
static const char* const roadMap = R"({"challenges": [
    {"id": "start", "next": ["left", "right", "nowhere"], "challengeAchievements": [
        {"id": "few misses", "title": "~songName~ by ~singer~", "songFilter": {"songId": "b1", "targetSpecificSong": true},
         "filters": [{"type": "MissFilter", "totalMiss": 3}, {"type": "GameModeFilter", "gameMode": "Challenge"}]}]},
    {"id": "left", "next": ["end"]},
    {"id": "right", "next": ["end"]},
    {"id": "end", "next": ["start"]},
    {"id": "left"}]})";

// Counts how often it is reported that a play can't solve its challenge any more.
class BrokenChallengeCounter : public Component, public IGameActivityHandler {
public:
    int count = 0;

    bool Accepts(const GameActivity& news) const override { return IsOneOf<ChallengeActivity>(this, news); }
    void Handle(const GameActivity&) override { ++count; }

    FIELDS(BrokenChallengeCounter, Component)
};
REGISTER(BrokenChallengeCounter)

class Challenges : public PlayedTest {
protected:
    void Choose() {
        Start();
        road = Read<ChallengeRoadMap>(roadMap);
        challenge = road->StartChallenge();
        task = challenge->challengeAchievements.at(0);
        PlayingChallenge::Instance().Set(challenge, task);
    }
    template<class News> void Tell(std::shared_ptr<MatchRecorder> record) {
        GameActivityCenter::Instance().PushActivity(std::make_shared<News>(std::move(record)));
        for (int i = 0; i < 2; ++i) The<Game>().Frame(0.1);
    }

    std::shared_ptr<ChallengeRoadMap> road;
    ChallengePtr challenge;
    std::shared_ptr<ChallengeAchievement> task;
};

TEST_F(Challenges, AreLinkedWithoutCycles) {
    Choose();
    ASSERT_EQ(challenge->nextChallenges.size(), 2u);
    const ChallengePtr end = challenge->nextChallenges[0]->nextChallenges.at(0);
    EXPECT_EQ(end, challenge->nextChallenges[1]->nextChallenges.at(0));
    EXPECT_FALSE(end->HasNextChallenge());
    EXPECT_TRUE(log.Has("end/next: start leads in a circle"));
    EXPECT_TRUE(log.Has("start/next: there is no challenge nowhere"));
    EXPECT_TRUE(log.Has("two have the id left"));
}

TEST_F(Challenges, AreLoggedIfNobodyCanReachOrPassThem) {
    Start();
    Read<ChallengeRoadMap>(
        R"({"challenges": [{"id": "closed"}, {"id": "island", "next": ["island"], "challengeAchievements": [
        {"id": "dinner", "songFilter": {}, "gameModes": ["Food"]}]}]})")
        ->StartChallenge();
    for (const char* fault : {"closed/challengeAchievements: is empty", "island: isn't on the map",
                              "island/challengeAchievements: the mode Food has no challenges"})
        EXPECT_TRUE(log.Has(fault)) << fault;
    EXPECT_FALSE(log.Has("closed: isn't on the map")) << "the way begins there";
}

TEST_F(Challenges, AreSolvedByPlayingOrByAnAdvert) {
    Choose();
    EXPECT_EQ(task->Title(), " by singer of b1");
    EXPECT_TRUE(challenge->Locked());
    task->RecordInStorage("start");
    EXPECT_TRUE(challenge->IsGotOver() && task->HasStoredMarkIn("start"));
    EXPECT_FALSE(task->IsCompletedIn("end")) << "each challenge has a mark of its own";
    task->RecordPassedByPlayIn("start");
    EXPECT_TRUE(task->IsCompletedIn("start"));
    EXPECT_FALSE(task->HasStoredMarkIn("start"));
}

TEST_F(Challenges, SayIfOneGoalIsEnough) {
    Choose();
    task->filters = {ReadFilter(R"({"type": "OrFilter", "orCollection": [
        {"filters": [{"type": "MissFilter", "totalMiss": 3}]}, {"filters": [{"type": "ScoreFilter", "score": 9}]}]})")};
    const auto record = Play("b1", GameMode::Challenge, 5);
    const std::string missed = "<color=#FF0000>Miss < 3: 5</color>\n", met = "<color=#00FF00>Score < 9: 0</color>";
    EXPECT_TRUE(task->Description().starts_with("One is enough:\nMiss "));
    EXPECT_EQ(task->DescribeFiltersForRecord(*record), "One is enough:\n" + missed + met);
    EXPECT_EQ(task->DescribeFiltersForContext(MatchRecordContext(record)),
              "- One is enough:<color=#00FF00> ✓</color>\n" + missed + met);
}

TEST_F(Challenges, AreCheckedWhileTheyArePlayed) {
    Choose();
    const auto stale = Play("a1", GameMode::Challenge);
    GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedGameActivity>(stale));
    Object& scene = *The<Game>().root.AddNew("scene");
    scene.Add<ChallengeEventHandler>();
    BrokenChallengeCounter& breaks = *scene.Add<BrokenChallengeCounter>();
    GameActivityCenter::Instance().Register(breaks);
    The<Game>().Frame(0.1);
    EXPECT_FALSE(challenge->IsGotOver()) << "a run that ended before doesn't count";

    Tell<MatchProgressActivity>(Play("b1", GameMode::Challenge, 2));
    EXPECT_EQ(breaks.count, 0);
    Tell<MatchProgressActivity>(Play("b1", GameMode::Challenge, 3));
    EXPECT_EQ(breaks.count, 1);
    Tell<FinishedGameActivity>(Play("b1", GameMode::Challenge, 3));
    EXPECT_FALSE(challenge->IsGotOver());
    Tell<FinishedGameActivity>(Play("b1", GameMode::Challenge, 2));
    EXPECT_TRUE(challenge->IsGotOver());
    std::string noted;
    for (const auto& event : analytics.events) noted += event.name + "\n";
    EXPECT_EQ(noted, "IChallengeEvent:OnBrokeChallenge:start:few misses:playing\n"
                     "IChallengeEvent:OnBrokeChallenge:start:few misses:endGame\n"
                     "IChallengeEvent:OnChallengeCollected:start:few misses\n");
}

TEST_F(Challenges, DoNothingBeforeOneIsChosen) {
    Start();
    The<Game>().root.AddNew("scene")->Add<ChallengeEventHandler>();
    The<Game>().Frame(0.1);
    Tell<MatchProgressActivity>(Play("b1", GameMode::Challenge, 99));
    Tell<FinishedGameActivity>(Play("b1", GameMode::Challenge));
    EXPECT_TRUE(analytics.events.empty());
}

}
