#pragma once
#include "engine/base/record.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Picture;
}

namespace turnsong {
using namespace engine;

// A week in a list of weeks. Lists of mods use it, too: their rows can be expanded to show all weeks of a mod.
struct WeekInfo {
    int week = 0; // counted from 0 in story order
    std::string weekId, weekName;
    std::string modId, modName;
    std::shared_ptr<Picture> iconOP; // the opponent's icon
    // Only for lists of mods: whether a click on the row shows the other weeks of its mod, and whether they are shown
    bool canExpand = true, isExpand = false;
    bool isMainWeek = false; // only for lists of mods: the first row of a mod, or a search result
};

// Which weeks precede and follow a week.
struct WeekRelationship {
    std::string weekId;
    std::vector<std::string> nextWeeksId; // sorted by week number
    std::vector<std::string> previousWeeksId;
    std::vector<std::string> nextWeeksIdCanUnlock; // unlocked by clearing this one
    std::string title;                             // shown on the week's picture in the story; may be empty

    FIELDS(WeekRelationship, NoBase, weekId, nextWeeksId, previousWeeksId, nextWeeksIdCanUnlock, title)
};

// A named group of weeks.
struct ModInfo {
    std::string modId, modName;
    std::shared_ptr<Picture> icon;
    std::vector<std::string> tags;
    std::vector<std::string> listWeekId;

    FIELDS(ModInfo, NoBase, modId, modName, icon, tags, listWeekId)
};

}
