#include "game/progression/achievements/composite_filters.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "game/core/common_extensions.h"
#include "game/core/storage_registry.h"
#include <algorithm>
#include <stdexcept>

namespace turnsong {

REGISTER(GroupFilter)
REGISTER(MultipleFilter)
REGISTER(BaseCountableFilter)
REGISTER(VolatineCountableFilter)
REGISTER(NoneVolatineCountableFilter)
REGISTER(CombinedFilter)
REGISTER(OrFilter)

static bool AllMet(const Filters& filters, const IFilterContext& context) {
    return std::ranges::all_of(filters, [&](const FilterPtr& filter) { return filter->Check(context); });
}

// ---- texts and pictures of the targets

std::string GroupFilter::ReplaceKeywords(std::string text) const {
    for (const FilterPtr& target : targets) text = target->ReplaceKeywords(std::move(text));
    return text;
}

bool GroupFilter::IsAvatarAchievementFilter() const { return FirstAvatarOf(targets) != nullptr; }

std::shared_ptr<Picture> GroupFilter::Icon() const {
    const BaseAchievementFilter* avatar = FirstAvatarOf(targets);
    return avatar ? avatar->Icon() : nullptr;
}

// ---- all targets, or one of them

bool MultipleFilter::Check(const IFilterContext& context) {
    if (targets.empty()) return false;
    if (ConditionMode == ConditionLogic::AND) return AllMet(targets, context);
    return ConditionMode == ConditionLogic::OR &&
           std::ranges::any_of(targets, [&](const FilterPtr& target) { return target->Check(context); });
}

// ---- counters

bool BaseCountableFilter::Check(const IFilterContext& context) {
    if (achievementId.empty()) throw std::logic_error("Achievement id is not assigned!");
    if (targets.empty() || !AllMet(targets, context)) return false;
    IncreaseCount();
    return CommonExtensions::Compare(compareModes, GetCurrentCount(), count);
}

std::string BaseCountableFilter::Description() const { throw std::logic_error("A counter has no description"); }

static AchievementStorage& Storage() { return StorageRegistry::Instance().GetAchievementStorage(); }

void NoneVolatineCountableFilter::IncreaseCount() { Storage().IncreaseCounter(achievementId); }
int NoneVolatineCountableFilter::GetCurrentCount() const { return Storage().GetCounter(achievementId); }

// ---- groups of results

bool CombinedFilter::Check(const IFilterContext& context) { return AllMet(filters, context); }

std::string CombinedFilter::Description() const {
    return JoinLines(filters, [](const auto& filter) { return filter->Description(); }, " & ");
}

bool CombinedFilter::IsBroken(const MatchRecorder& record) const {
    return std::ranges::any_of(MatchResultFiltersOf(filters), [&](const auto* one) { return one->IsBroken(record); });
}

std::string CombinedFilter::DescribeForRecord(const MatchRecorder& record) const {
    return JoinLines(MatchResultFiltersOf(filters), [&](const auto& one) { return one->DescribeForRecord(record); });
}

std::string CombinedFilter::DescribeForContext(const MatchRecordContext& context) const {
    return JoinLines(MatchResultFiltersOf(filters), [&](const auto& one) { return one->DescribeForContext(context); });
}

bool OrFilter::Check(const IFilterContext& context) {
    return std::ranges::any_of(orCollection, [&](const auto& group) { return group->Check(context); });
}

std::string OrFilter::Description() const {
    return JoinLines(orCollection, [](const auto& group) { return group->Description(); });
}

bool OrFilter::IsBroken(const MatchRecorder& record) const {
    return std::ranges::all_of(orCollection, [&](const auto& group) { return group->IsBroken(record); });
}

std::string OrFilter::DescribeForRecord(const MatchRecorder& record) const {
    return JoinLines(orCollection, [&](const auto& group) { return group->DescribeForRecord(record); });
}

std::string OrFilter::DescribeForContext(const MatchRecordContext& context) const {
    return JoinLines(orCollection, [&](const auto& group) { return group->DescribeForContext(context); });
}

std::string FaultIn(const Filters& filters, bool mayCount) {
    for (const FilterPtr& filter : filters) {
        if (!filter) return "a filter is missing";
        const bool isCounter = dynamic_cast<const BaseCountableFilter*>(filter.get()) != nullptr;
        if (isCounter && !mayCount) return "a counter is where it can't count";
        if (std::string fault = FaultIn(filter->GetTargets(), false); !fault.empty()) return fault;
    }
    return "";
}

}
