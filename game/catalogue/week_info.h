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

// One row of a table of weeks. Lists of mods also use it for a group of weeks that can be opened.
struct WeekInfo {
    int week = 0; // counted from 0 in story order
    std::string weekId, weekName;
    std::string modId, modName;
    std::shared_ptr<Picture> iconOP;         // of the opponent
    bool canExpand = true, isExpand = false; // a group, and an open one
    bool isMainWeek = false;                 // a row of the top level
};

// The place of a week among the others.
struct WeekRelationship {
    std::string weekId;
    std::vector<std::string> nextWeeksId; // by week number
    std::vector<std::string> previousWeeksId;
    std::vector<std::string> nextWeeksIdCanUnlock; // open once this one is cleared
    std::string title;                             // stands on its picture in the story; may be missing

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
