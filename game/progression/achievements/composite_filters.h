#pragma once
#include "game/core/compare_mode.h"
#include "game/progression/achievements/achievement_filter.h"

namespace turnsong {

// Base class of filters that contain others. It uses their keywords and pictures.
class GroupFilter : public BaseAchievementFilter {
public:
    Filters targets;

    Filters GetTargets() const override { return targets; }
    std::string ReplaceKeywords(std::string text) const override;
    bool IsAvatarAchievementFilter() const override;
    std::shared_ptr<Picture> Icon() const override; // the picture of the first target that has one

    FIELDS(GroupFilter, BaseAchievementFilter, targets)
};

enum class ConditionLogic { AND, OR };
NAMED_VALUES(ConditionLogic, AND, OR)

// Met if all of its targets are met (AND), or if one of them is (OR). Stops checking targets once the result is clear.
class MultipleFilter : public GroupFilter {
public:
    ConditionLogic ConditionMode = ConditionLogic::AND;

    bool Check(const IFilterContext&) override;
    std::string Description() const override { return ""; }

    FIELDS(MultipleFilter, GroupFilter, ConditionMode)
};

// Counts how often all of its targets were met, and compares that with `count`: EQUALS 3 is met the third time, and
// never again. It has to be a direct filter of the achievement, with all other conditions as its targets.
class BaseCountableFilter : public GroupFilter {
public:
    int count = 0;
    CompareMode compareModes = CompareMode::EQUALS;

    bool Check(const IFilterContext&) final;
    std::string Description() const final; // throws: only challenges need descriptions, and they have no counters
    AchievementProgress Progress() const override { return {GetCurrentCount(), count}; }

    virtual void IncreaseCount() = 0;
    virtual int GetCurrentCount() const = 0;

    FIELDS(BaseCountableFilter, GroupFilter, count, compareModes)
};

// A counter that starts again at 0 when the game is restarted.
class VolatineCountableFilter : public BaseCountableFilter {
public:
    void IncreaseCount() override { ++currentCount; }
    int GetCurrentCount() const override { return currentCount; }

private:
    int currentCount = 0;

    FIELDS(VolatineCountableFilter, BaseCountableFilter)
};

// A counter that is stored under the achievement's id, so two such filters in one achievement would share their count.
class NoneVolatineCountableFilter : public BaseCountableFilter {
public:
    void IncreaseCount() override;
    int GetCurrentCount() const override;

    FIELDS(NoneVolatineCountableFilter, BaseCountableFilter)
};

// Met if all of its filters are met. Description() lists them in one line.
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

// Met if one of several groups is met. Description() has a line for each group.
class OrFilter : public BaseAchievementFilter, public IMatchResultFilter {
public:
    std::vector<std::shared_ptr<CombinedFilter>> orCollection;

    bool Check(const IFilterContext&) override;
    std::string Description() const override;
    Filters GetTargets() const override { return {orCollection.begin(), orCollection.end()}; }

    bool IsBroken(const MatchRecorder&) const override; // true if all groups are broken
    std::string DescribeForRecord(const MatchRecorder&) const override;
    std::string DescribeForContext(const MatchRecordContext&) const override;

    FIELDS(OrFilter, BaseAchievementFilter, orCollection)
};

// Returns what is wrong with these filters, or an empty text. `mayCount` allows counters, which only work directly in
// an achievement.
std::string FaultIn(const Filters&, bool mayCount);

}
