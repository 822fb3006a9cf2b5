#pragma once
#include "game/progression/achievements/achievement.h"

namespace turnsong {

// The achievements as content defines them. Use AllAchievements() to get the valid ones.
class AchievementCollection : public Asset {
public:
    Achievements allAchievements;

    // Begins with those that announce unlocked game modes. Leaves out achievements for weeks that don't exist, and
    // those with a fault, which is logged.
    Achievements AllAchievements() const;

    Achievements Check(const GameActivity&) const; // returns the achievements that this activity reaches

    FIELDS(AchievementCollection, Asset, allAchievements)
};

}
