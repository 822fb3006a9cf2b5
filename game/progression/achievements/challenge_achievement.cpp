#include "game/progression/achievements/challenge_achievement.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "game/core/storage_registry.h"
#include <algorithm>

namespace turnsong {

REGISTER(ChallengeAchievement)

std::vector<GameMode> ChallengeAchievement::GameModes() const {
    return gameModes.empty() ? std::vector{GameMode::FreePlay} : gameModes;
}

std::string ChallengeAchievement::Description() const {
    return JoinLines(filters, [](const auto& filter) { return filter->Description(); });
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
    return JoinLines(MatchResultFiltersOf(filters), [&](const auto* one) { return one->DescribeForRecord(record); });
}

std::string ChallengeAchievement::DescribeFiltersForContext(const MatchRecordContext& context) const {
    return JoinLines(MatchResultFiltersOf(filters),
                     [&](const auto* one) { return "- " + one->DescribeForContext(context); });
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
