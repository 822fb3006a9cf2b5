#include "game/core/storage_registry.h"
#include "game/progression/achievements/composite_filters.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "game/progression/activity/action_event.h"
#include "tests/game/progression/achievements/played.h"

namespace turnsong {

class AchievementsTest : public PlayedTest {
protected:
    std::string Reached(const AchievementCollection& collection, std::shared_ptr<MatchRecorder> record) {
        return Ids(collection.Check(FinishedGameActivity(std::move(record))));
    }
};

TEST_F(AchievementsTest, AreReachedOnceByTheirKindOfActivity) {
    Start();
    const auto collection = Read<AchievementCollection>(R"({"allAchievements": [
        {"type": "GeneralAchievement", "id": "any"},
        {"type": "HiddenAchievement", "id": "secret", "filters": [{"type": "MissFilter", "totalMiss": 13, "compareModes": "EQUALS"}]},
        {"type": "LostGameAchievement", "id": "lost"}]})");
    const auto lesson = std::make_shared<MatchRecorder>(Song::TutorialId, 0, "a", DifficultMode::normal);
    EXPECT_EQ(Reached(*collection, lesson), "");
    EXPECT_EQ(Ids(collection->Check(LostGameActivity(lesson))), "lost");
    EXPECT_EQ(Reached(*collection, Play("a1")), "any");
    EXPECT_FALSE(collection->allAchievements[1]->Show());
    EXPECT_EQ(Reached(*collection, Play("a1", GameMode::FreePlay, 13)), "secret");
    EXPECT_TRUE(collection->allAchievements[1]->Show());
    EXPECT_EQ(Reached(*collection, Play("a1", GameMode::FreePlay, 13)), "");
}

TEST_F(AchievementsTest, AnEventOfAStageReachesOnlyThoseThatAskForIt) {
    Start();
    const auto collection = Read<AchievementCollection>(R"({"allAchievements": [
        {"type": "GeneralAchievement", "id": "any"},
        {"type": "GeneralAchievement", "id": "free", "filters": [{"type": "GameModeFilter", "gameMode": "FreePlay"}]},
        {"type": "GeneralAchievement", "id": "cup", "filters": [{"type": "MultipleFilter", "targets": [{"type": "ActionEventFilter", "eventId": "cup"}]}]}]})");
    const auto event = std::make_shared<ActionEvent>();
    event->eventId = "cup";
    EXPECT_EQ(Ids(collection->Check(ActionEventActivity(event))), "cup");
    EXPECT_EQ(Reached(*collection, Play("a1")), "any free");
}

TEST_F(AchievementsTest, KeepTheirCountsAfterARestart) {
    const char* json = R"({"allAchievements": [{"type": "GeneralAchievement", "id": "three", "filters": [
        {"type": "NoneVolatineCountableFilter", "count": 3, "targets": [{"type": "MissFilter", "totalMiss": 9}]}]}]})";
    std::string reached;
    for (int run = 0; run < 2; ++run) {
        Start();
        const auto collection = Read<AchievementCollection>(json);
        for (int i = 0; i < 2; ++i) reached += Reached(*collection, Play("a1")) + ".";
    }
    EXPECT_EQ(reached, "..three..");
}

TEST_F(AchievementsTest, AreStillCheckedIfAnotherOneIsFaulty) {
    Start();
    const auto collection = Read<AchievementCollection>(R"({"allAchievements": [
        {"type": "GeneralAchievement"},
        {"type": "GeneralAchievement", "id": "first"},
        {"type": "GeneralAchievement", "id": "first"},
        {"type": "GeneralAchievement", "id": "counter", "filters": [{"type": "MultipleFilter", "targets": [
            {"type": "VolatineCountableFilter", "count": 1}]}]},
        {"type": "ChallengeAchievement", "id": "task"},
        {"type": "GeneralAchievement", "id": "last"}]})");
    struct Broken : GeneralAchievement {
        bool Check(const GameActivity&) override { throw std::runtime_error("no luck"); }
    };
    collection->allAchievements.insert(collection->allAchievements.begin(), std::make_shared<Broken>());
    collection->allAchievements.front()->id = "broken";
    EXPECT_EQ(Reached(*collection, Play("a1")), "first last");
    for (const char* told : {"allAchievements/1: has no id", "allAchievements/3: another one has the id first",
                             "allAchievements/4: a counter is where it can't count", "allAchievements/5: has no song",
                             "broken was not judged: no luck"})
        EXPECT_TRUE(log.Has(told)) << told;
}

TEST_F(AchievementsTest, ReportThatAModeIsUnlocked) {
    GameConfig::CHALLENGE_UNLOCK_WEEK = 1;
    LevelController& level = Start();
    const auto flawless = Read<AchievementCollection>(R"({"allAchievements": [
        {"type": "GeneralAchievement", "id": "flawless", "filters": [{"type": "StoryModeWeekFilter",
         "weekFilter": {"weekId": "b", "useWeekId": true}, "missFilter": {"compareModes": "EQUALS"}}]}]})");
    const UnlockableMode& challenge = UnlockableMode::Of(GameMode::Challenge);
    level.UnlockToWeek(1);
    EXPECT_TRUE(challenge.IsLocked());
    EXPECT_EQ(Reached(*flawless, Play("b1", GameMode::StoryMode, 50)), "");
    EXPECT_EQ(Reached(*flawless, Play("b2", GameMode::StoryMode, 50)), "") << "the mode is still switched off";
    settings.SetText("OCHALLEGE", "1");
    EXPECT_EQ(Reached(*flawless, Play("b2", GameMode::StoryMode, 50)), "ChallengeAchievement");
    level.UnlockToWeek(2);
    EXPECT_FALSE(challenge.IsLocked());

    GameConfig::CHALLENGE_UNLOCK_WEEK = 99; // the last week, whichever that is
    EXPECT_EQ(challenge.UnlockWeek(), 2);
    EXPECT_TRUE(challenge.IsLocked());
    level.SetWeekCompleteStatus(GameMode::StoryMode, 2, true);
    EXPECT_FALSE(challenge.IsLocked());

    GameConfig::CHALLENGE_UNLOCK_WEEK = -1; // the mode is open from the start
    Reached(*flawless, Play("a2", GameMode::StoryMode));
    EXPECT_FALSE(log.Has("there is no week"));
}

}
