#include "engine/base/log.h"
#include "game/core/storage_registry.h"
#include "game/progression/achievements/composite_filters.h"
#include "game/progression/achievements/play_filters.h"
#include "game/progression/activity/action_event.h"
#include "tests/game/progression/achievements/played.h"

namespace turnsong {

class AchievementFilters : public PlayedTest {};

TEST_F(AchievementFilters, JudgeAPlay) {
    Start();
    const auto record = Play("b1", GameMode::StoryMode, 3);
    record->difficulty = DifficultMode::hard;
    record->score = 5000;
    record->perfectCount = 40;
    record->accuracy = 97.5f;
    record->rating = 9;
    record->date = *ReadDate("2026-01-03T20:30:00Z"); // a Saturday
    record->AddLane(0);
    record->AddLane(3);

    const std::pair<const char*, bool> filters[] = {
        {R"({"type": "MissFilter", "totalMiss": 3})", false},
        {R"({"type": "MissFilter", "totalMiss": 4})", true},
        {R"({"type": "MissFilter", "totalMiss": 3, "compareModes": "EQUALS"})", true},
        {R"({"type": "ScoreFilter", "score": 4999, "compareModes": "MORE_THAN"})", true},
        {R"({"type": "PerfectFilter", "perfect": 40, "compareModes": "MORE_THAN"})", false},
        {R"({"type": "AccuracyFilter", "accuracy": 97.5, "compareModes": "EQUALS"})", true},
        {R"({"type": "TopPercentFilter", "rating": 9})", false},
        {R"({"type": "TopPercentFilter", "rating": 9.5})", true},
        {R"({"type": "MaxTopPercentFilter"})", false},
        {R"({"type": "GameModeFilter", "gameMode": "StoryMode"})", true},
        {R"({"type": "GameModeFilter", "gameMode": "StoryMode", "playedInMode": false})", false},
        {R"({"type": "GameModeFilter"})", false}, // asks for free play by default
        {R"({"type": "DifficultyModeFilter", "difficultMode": "hard"})", true},
        {R"({"type": "PlayAtDayOfWeekFilter", "dayOfWeek": "Saturday", "fromHour": 20, "toHour": 20})", true},
        {R"({"type": "PlayAtDayOfWeekFilter", "dayOfWeek": "Saturday", "fromHour": 20.5, "toHour": 23})", false},
        {R"({"type": "PlayAtDayOfWeekFilter", "dayOfWeek": "Sunday", "fromHour": 0, "toHour": 23})", false},
        {R"({"type": "LimitLaneFilter", "limitLane": 2})", true},
        {R"({"type": "WeekFilter", "weekId": "b", "useWeekId": true})", true},
        {R"({"type": "WeekFilter", "week": 2})", false},
        {R"({"type": "SongFilter", "songId": "b1", "targetSpecificSong": true})", true},
        {R"({"type": "SongFilter", "songIndex": 3})", false},
        {R"({"type": "ActionEventFilter", "eventId": "b1"})", false},
        {R"({"type": "MultipleFilter", "ConditionMode": 2, "targets": [{"type": "CombinedFilter"}]})", false},
    };
    for (const auto& [json, passes] : filters) EXPECT_EQ(Passes(ReadFilter(json), record), passes) << json;

    const auto duel = std::make_shared<DuelMatchRecorder>("b1", 1, "b", DifficultMode::hard);
    duel->rating = 1;
    EXPECT_FALSE(Passes(ReadFilter(R"({"type": "MaxTopPercentFilter"})"), duel)) << "duels have no rank";
    EXPECT_TRUE(Passes(ReadFilter(R"({"type": "GameModeFilter", "gameMode": "TwoZorbel"})"), duel));
}

TEST_F(AchievementFilters, DescribeTheStateOfARunningPlay) {
    Start();
    const auto record = Play("a1", GameMode::FreePlay, 1);
    record->accuracy = 97.5f;
    const auto line = [&](const char* json) {
        const FilterPtr filter = ReadFilter(json);
        const auto& result = dynamic_cast<const IMatchResultFilter&>(*filter);
        return (result.IsBroken(*record) ? "broken " : "") + result.DescribeForRecord(*record);
    };
    EXPECT_EQ(line(R"({"type": "MissFilter", "totalMiss": 3})"), "<color=#00FF00>Miss < 3: 1</color>");
    EXPECT_EQ(line(R"({"type": "AccuracyFilter", "accuracy": 98, "compareModes": "MORE_THAN"})"),
              "<color=#FF0000>Accuracy > 98%: 97.5%</color>");
    EXPECT_EQ(line(R"({"type": "PerfectFilter", "perfect": 10, "compareModes": "EQUALS"})"),
              "<color=#FF0000>Perfect = 10: 0</color>");
    record->missCount = 3;
    EXPECT_EQ(line(R"({"type": "MissFilter", "totalMiss": 3})"), "broken <color=#FF0000>Miss < 3: 3</color>");

    const char* either = R"({"type": "OrFilter", "orCollection": [
        {"filters": [{"type": "MissFilter", "totalMiss": 3}, {"type": "ScoreFilter", "score": 9}]},
        {"filters": [{"type": "GoodFilter", "good": 7}]}]})";
    EXPECT_EQ(line(either), "<color=#FF0000>Miss < 3: 3</color>\n<color=#00FF00>Score < 9: 0</color>\n"
                            "<color=#00FF00>Good < 7: 0</color>");
    EXPECT_EQ(ReadFilter(either)->Description(), "Miss <color=#FF0000><</color> 3 & Score <color=#FF0000><</color> 9\n"
                                                 "Good <color=#FF0000><</color> 7");
    record->goodCount = 7;
    EXPECT_TRUE(line(either).starts_with("broken "));
    EXPECT_EQ(ReadFilter(R"({"type": "MissFilter", "compareModes": "EQUALS"})")->Description(), "No miss");
}

TEST_F(AchievementFilters, CountWhatMeetsAllTargets) {
    Start();
    const FilterPtr counter = ReadFilter(R"({"type": "VolatineCountableFilter", "count": 2, "targets": [
        {"type": "WeekFilter", "weekId": "a", "useWeekId": true}, {"type": "MissFilter", "totalMiss": 5}]})");
    std::string met;
    for (const auto& [song, misses] : {std::pair("a1", 0), {"b1", 0}, {"a1", 9}, {"a2", 0}, {"a1", 0}})
        met += Passes(counter, Play(song, GameMode::FreePlay, misses)) ? "x" : "-";
    EXPECT_EQ(met, "---x-");
    EXPECT_EQ(counter->Progress().Current, 3);
    counter->SetAchievementId("");
    EXPECT_THROW(Passes(counter, Play("a1")), std::logic_error);
}

TEST_F(AchievementFilters, FillInThePlaceholdersOfATitle) {
    Start();
    TheLevel().GetSong("b2")->songName = "Sideways";
    const std::string text = "~songName~, ~singer~, ~week~, ~mode~";
    EXPECT_EQ(ReadFilter(R"({"type": "SongFilter", "songId": "b2", "targetSpecificSong": true})")->ReplaceKeywords(text),
              "Sideways, singer of b2, 1, ~mode~");
    EXPECT_EQ(
        ReadFilter(
            R"({"type": "MultipleFilter", "targets": [{"type": "GameModeFilter", "gameMode": "FreePlay"}, {"type": "WeekFilter"}]})")
            ->ReplaceKeywords(text),
        "~songName~, singer of a1, 0, <color=#00FF00>Free Play</color>");
}

TEST_F(AchievementFilters, ForMissingContentAreNeverMetAndLogItOnce) {
    Start();
    Log log;
    const Provide<Log> provided(log);
    for (const char* json : {R"({"type": "SongFilter", "songId": "gone", "targetSpecificSong": true})",
                             R"({"type": "WeekFilter", "weekId": "gone", "useWeekId": true})",
                             R"({"type": "GameModeFilter", "gameMode": "Gone", "playedInMode": false})"}) {
        const FilterPtr filter = ReadFilter(json);
        log.lines.clear();
        for (int i = 0; i < 2; ++i) EXPECT_FALSE(Passes(filter, Play("a1")));
        EXPECT_EQ(filter->ReplaceKeywords("~singer~").find("singer of"), std::string::npos);
        EXPECT_EQ(filter->Icon(), nullptr);
        EXPECT_EQ(log.lines.size(), 1u) << json;
    }
}

TEST_F(AchievementFilters, LogAnIdThatTheyIgnore) {
    Start();
    for (const char* json : {R"({"type": "SongFilter", "songId": "b1"})", R"({"type": "WeekFilter", "weekId": "b"})"})
        EXPECT_TRUE(Passes(ReadFilter(json), Play("a1"))) << json;
    EXPECT_TRUE(log.Has("songId: is ignored, because targetSpecificSong isn't true"));
    EXPECT_TRUE(log.Has("weekId: is ignored, because useWeekId isn't true"));
}

// The player has to sing all songs of a week without a miss in story mode, all at once or one by one.
TEST_F(AchievementFilters, RememberAFlawlessWeek) {
    Start();
    const FilterPtr flawless = ReadFilter(R"({"type": "StoryModeWeekFilter",
        "weekFilter": {"weekId": "b", "useWeekId": true}, "missFilter": {"compareModes": "EQUALS"}})");
    const auto songs = [] { return StorageRegistry::Instance().GetAchievementStorage().GetNoMissSongs(1); };
    EXPECT_FALSE(Passes(flawless, Play("b1")));
    EXPECT_TRUE(songs().empty()) << "free play changes nothing";
    EXPECT_FALSE(Passes(flawless, Play("b2", GameMode::StoryMode))) << "b1 is missing";
    EXPECT_FALSE(Passes(flawless, Play("b1", GameMode::StoryMode)));
    EXPECT_FALSE(Passes(flawless, Play("b2", GameMode::StoryMode, 1)));
    EXPECT_EQ(songs(), std::vector<std::string>{"b1"});
    EXPECT_TRUE(Passes(flawless, Play("b2", GameMode::StoryMode)));
    EXPECT_TRUE(Passes(flawless, Play("b2", GameMode::StoryModeNoteUp))) << "it's the same week";
    const auto trial = Play("b2", GameMode::StoryMode, 1);
    trial->isTryWeek = true;
    EXPECT_FALSE(Passes(flawless, trial));
    EXPECT_EQ(songs().size(), 2u) << "a trial of the week doesn't count";
}

TEST_F(AchievementFilters, KeepAFlawlessSongAfterAMissWithRisingNotes) {
    Start();
    const FilterPtr flawless = ReadFilter(R"({"type": "StoryModeWeekFilter",
        "weekFilter": {"weekId": "b", "useWeekId": true}, "missFilter": {"compareModes": "EQUALS"}})");
    const auto songs = [] { return StorageRegistry::Instance().GetAchievementStorage().GetNoMissSongs(1); };
    Passes(flawless, Play("b1", GameMode::StoryMode));
    EXPECT_EQ(songs().size(), 1u);
    Passes(flawless, Play("b1", GameMode::StoryModeNoteUp, 1));
    EXPECT_EQ(songs().size(), 1u) << "a miss with rising notes takes nothing away";
    EXPECT_TRUE(Passes(flawless, Play("b2", GameMode::StoryMode)));
}

TEST_F(AchievementFilters, IgnoreFlawlessSongsThatLeftTheWeek) {
    Start();
    const FilterPtr flawless = ReadFilter(R"({"type": "StoryModeWeekFilter",
        "weekFilter": {"weekId": "b", "useWeekId": true}, "missFilter": {"compareModes": "EQUALS"}})");
    StorageRegistry::Instance().GetAchievementStorage().AddNoMissSong(1, "of an older catalogue");
    EXPECT_FALSE(Passes(flawless, Play("b2", GameMode::StoryMode))) << "b1 is missing";
    Passes(flawless, Play("b1", GameMode::StoryMode));
    EXPECT_TRUE(Passes(flawless, Play("b2", GameMode::StoryMode)));
}

TEST_F(AchievementFilters, MatchActionEventsById) {
    Start();
    const auto event = std::make_shared<ActionEvent>();
    event->eventId = "lamp";
    EXPECT_TRUE(ReadFilter(R"({"type": "ActionEventFilter", "eventId": "lamp"})")->Check(ActionEventActivityData(event)));
    EXPECT_FALSE(
        ReadFilter(R"({"type": "ActionEventFilter", "eventId": "Lamp"})")->Check(ActionEventActivityData(event)));
}

}
