#include "game/progression/achievements/achievement_collection.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"
#include "game/core/content_fault.h"
#include "game/progression/achievements/challenge_achievement.h"
#include "game/progression/achievements/composite_filters.h"
#include "game/progression/achievements/song_filters.h"
#include "game/progression/achievements/unlockable_mode.h"
#include <algorithm>

namespace turnsong {

REGISTER(AchievementCollection)
STAND_IN(AchievementCollection, std::make_shared<AchievementCollection>)

// Returns what is wrong with an achievement, or an empty text. `others` are the ones before it in the list.
static std::string FaultOf(const AchievementPtr& achievement, const Achievements& others) {
    if (!achievement) return "there is none";
    if (achievement->id.empty()) return "has no id";
    if (std::ranges::find(others, achievement->id, &BaseAchievement::id) != others.end())
        return "another one has the id " + achievement->id;
    if (std::ranges::find(achievement->rewards, nullptr) != achievement->rewards.end()) return "a reward is missing";
    const auto* task = dynamic_cast<const ChallengeAchievement*>(achievement.get());
    if (task && !task->songFilter) return "has no song";
    return FaultIn(achievement->filters, true);
}

// An achievement for a week that doesn't exist can't be reached.
static bool IsWeekMissing(const BaseAchievement& achievement) {
    for (const FilterPtr& filter : achievement.filters)
        if (const auto* week = dynamic_cast<const StoryModeWeekFilter*>(filter.get()))
            return !week->weekFilter->GetFirstSong();
    return false;
}

Achievements AchievementCollection::AllAchievements() const {
    Achievements all;
    for (const GameMode mode : UnlockableMode::AnnouncedModes()) all.push_back(GeneralAchievement::ForMode(mode));
    for (std::size_t i = 0; i < allAchievements.size(); ++i) {
        const std::string fault = FaultOf(allAchievements[i], all);
        if (fault.empty()) all.push_back(allAchievements[i]);
        else LogContentFault(*this, Format("allAchievements/{}", i), fault);
    }
    std::erase_if(all, [](const AchievementPtr& achievement) { return IsWeekMissing(*achievement); });
    return all;
}

Achievements AchievementCollection::Check(const GameActivity& activity) const {
    Achievements open = AllAchievements();
    std::erase_if(open, [](const AchievementPtr& achievement) { return achievement->Collected(); });
    Achievements reached;
    for (const AchievementPtr& achievement : open) {
        try {
            if (achievement->Check(activity)) reached.push_back(achievement);
        } catch (const std::exception& error) { // the others are still checked
            LogError("The achievement {} was not judged: {}", achievement->id, error.what());
        }
    }
    return reached;
}

}
