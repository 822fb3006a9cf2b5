#pragma once
#include "game/core/compare_mode.h"
#include "game/progression/achievements/achievement_filter.h"

namespace turnsong {

// Filters that ask others. What these tell about a song or a week, they tell too.
class GroupFilter : public BaseAchievementFilter {
public:
    Filters targets;

    Filters GetTargets() const override { return targets; }
    std::string ReplaceKeywords(std::string text) const override; // by one after another
    bool IsAvatarAchievementFilter() const override;
    std::shared_ptr<Picture> Icon() const override; // of the first that has one

    FIELDS(GroupFilter, BaseAchievementFilter, targets)
};

enum class ConditionLogic { AND, OR };
NAMED_VALUES(ConditionLogic, AND, OR)

// All of its targets, or one of them. They are asked in order, until the answer is clear.
class MultipleFilter : public GroupFilter {
public:
    ConditionLogic ConditionMode = ConditionLogic::AND;

    bool Check(const IFilterContext&) override;
    std::string Description() const override { return ""; }

    FIELDS(MultipleFilter, GroupFilter, ConditionMode)
};

// Counts how often all of its targets were met, and compares that with `count`: EQUALS 3 is met at the third time and
// never again. It has to stand in the achievement itself, not in another filter, with all other conditions as targets.
class BaseCountableFilter : public GroupFilter {
public:
    int count = 0;
    CompareMode compareModes = CompareMode::EQUALS;

    bool Check(const IFilterContext&) final;
    std::string Description() const final; // there is none: challenges, which need one, have no counters
    AchievementProgress Progress() const override { return {GetCurrentCount(), count}; }

    virtual void IncreaseCount() = 0;
    virtual int GetCurrentCount() const = 0;

    FIELDS(BaseCountableFilter, GroupFilter, count, compareModes)
};

// Counts from the start of the game.
class VolatineCountableFilter : public BaseCountableFilter {
public:
    void IncreaseCount() override { ++currentCount; }
    int GetCurrentCount() const override { return currentCount; }

private:
    int currentCount = 0;

    FIELDS(VolatineCountableFilter, BaseCountableFilter)
};

// Counts from run to run. The count is the achievement's: two such filters in one would share it.
class NoneVolatineCountableFilter : public BaseCountableFilter {
public:
    void IncreaseCount() override;
    int GetCurrentCount() const override;

    FIELDS(NoneVolatineCountableFilter, BaseCountableFilter)
};

// All of its filters, described in one line.
class CombinedFilter : public BaseAchievementFilter, public IMatchResultFilter {
public:
    Filters filters;

    bool Check(const IFilterContext&) override;
    std::string Description() const override;
    Filters GetTargets() const override { return filters; }

    bool IsBroken(const MatchRecorder&) const override;
    std::string DescribeForRecord(const MatchRecorder&) const override;
    std::string DescribeForContext(const MatchRecordContext&) const override;

    FIELDS(CombinedFilter, BaseAchievementFilter, filters)
};

// One of several groups, each described in a line of its own.
class OrFilter : public BaseAchievementFilter, public IMatchResultFilter {
public:
    std::vector<std::shared_ptr<CombinedFilter>> orCollection;

    bool Check(const IFilterContext&) override;
    std::string Description() const override;
    Filters GetTargets() const override { return {orCollection.begin(), orCollection.end()}; }

    bool IsBroken(const MatchRecorder&) const override; // when all groups are
    std::string DescribeForRecord(const MatchRecorder&) const override;
    std::string DescribeForContext(const MatchRecordContext&) const override;

    FIELDS(OrFilter, BaseAchievementFilter, orCollection)
};

// What is wrong with the filters that content has combined; nothing if they are sound. Counters work only in an
// achievement itself.
std::string FaultIn(const Filters&, bool mayCount);

}
