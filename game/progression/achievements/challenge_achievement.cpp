#include "game/progression/achievements/challenge_achievement.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "game/core/storage_registry.h"
#include "game/progression/achievements/composite_filters.h"
#include "game/ui/widgets/colors.h"
#include <algorithm>

namespace turnsong {

REGISTER(ChallengeAchievement)

std::vector<GameMode> ChallengeAchievement::GameModes() const {
    return gameModes.empty() ? std::vector{GameMode::FreePlay} : gameModes;
}

// Returns the text of a goal, followed by `sign`. A choice between several goals gets a heading that says so, and the
// sign is behind the heading.
static std::string DescribeGoal(const auto& goal, const std::string& lines, const std::string& sign = "") {
    const bool isChoice = dynamic_cast<const OrFilter*>(&goal) != nullptr;
    return isChoice ? Translated("One is enough:") + sign + "\n" + lines : lines + sign;
}

std::string ChallengeAchievement::Description() const {
    return JoinLines(filters, [](const auto& filter) { return DescribeGoal(*filter, filter->Description()); });
}

std::string ChallengeAchievement::ReplaceKeywords(std::string text) const {
    return songFilter->ReplaceKeywords(BaseAchievement::ReplaceKeywords(std::move(text)));
}

// ---- judging

bool ChallengeAchievement::Check(const GameActivity& activity) {
    return dynamic_cast<const FinishedGameActivity*>(&activity) && PassesFilters(activity);
}

bool ChallengeAchievement::IsBroken(const MatchRecorder& record) const {
    return std::ranges::any_of(MatchResultFiltersOf(filters), [&](const auto* one) { return one->IsBroken(record); });
}

std::string ChallengeAchievement::DescribeFiltersForRecord(const MatchRecorder& record) const {
    return JoinLines(MatchResultFiltersOf(filters),
                     [&](const auto* one) { return DescribeGoal(*one, one->DescribeForRecord(record)); });
}

// The signs are needed because a missed goal has the same colour as one that hasn't been reached yet.
static std::string Sign(bool isMet) { return Colored(ConditionColors::Of(isMet), isMet ? " ✓" : " ✗"); }

std::string ChallengeAchievement::DescribeBreak(const MatchRecorder& record) const {
    return JoinLines(MatchResultFiltersOf(filters), [&](const auto* one) {
        return DescribeGoal(*one, one->DescribeForRecord(record), one->IsBroken(record) ? Sign(false) : "");
    });
}

std::string ChallengeAchievement::DescribeFiltersForContext(const MatchRecordContext& context) const {
    std::string lines;
    for (const FilterPtr& filter : filters)
        if (const auto* goal = dynamic_cast<const IMatchResultFilter*>(filter.get()))
            lines += (lines.empty() ? "- " : "\n- ") +
                     DescribeGoal(*goal, goal->DescribeForContext(context), Sign(filter->Check(context)));
    return lines;
}

// ---- what is stored

static ChallengeStorage& Storage() { return StorageRegistry::Instance().GetChallengeStorage(); }

bool ChallengeAchievement::IsCompletedIn(const std::string& challengeId) const {
    return Storage().IsGotOver(challengeId, id);
}

bool ChallengeAchievement::HasStoredMarkIn(const std::string& challengeId) const {
    return Storage().IsGotOverByAds(challengeId, id);
}

void ChallengeAchievement::RecordInStorage(const std::string& challengeId) const {
    Storage().SetGotOver(challengeId, id);
    Storage().SetGotOverByAds(challengeId, id);
}

void ChallengeAchievement::RecordPassedByPlayIn(const std::string& challengeId) const {
    Storage().SetGotOver(challengeId, id);
    Storage().ClearGotOverByAds(challengeId, id);
}

}
