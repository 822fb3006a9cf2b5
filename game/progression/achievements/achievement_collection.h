#pragma once
#include "game/progression/achievements/achievement.h"

namespace turnsong {

// All that can be reached.
class AchievementCollection : public Asset {
public:
    Achievements allAchievements;

    // The news of modes first. Left out are those of weeks that there are none of, and those whose content is wrong:
    // the log tells what.
    Achievements AllAchievements() const;

    Achievements Check(const GameActivity&) const; // those that are reached just now

    FIELDS(AchievementCollection, Asset, allAchievements)
};

}
