#pragma once
#include "engine/base/asset.h"
#include "game/progression/record/play_activities.h"

namespace engine {
class Picture;
}

namespace turnsong {
using namespace engine;

// The progress of something that is counted. A target of 0 means that there is nothing to count.
struct AchievementProgress {
    int Current = 0, Target = 0;
};

class BaseAchievementFilter;
using FilterPtr = std::shared_ptr<BaseAchievementFilter>;
using Filters = std::vector<FilterPtr>;

// One condition of an achievement. Content combines the derived classes, and sets their fields.
class BaseAchievementFilter : public Asset {
public:
    // Returns whether an activity meets the condition. Some filters also count or remember the activity.
    virtual bool Check(const IFilterContext&) = 0;
    virtual std::string Description() const = 0; // in the player's language
    virtual AchievementProgress Progress() const { return {}; }

    // Texts and picture of the song or week that the filter names
    virtual std::string ReplaceKeywords(std::string text) const { return text; } // "~singer~", "~week~", "~songName~"
    virtual bool IsAvatarAchievementFilter() const { return false; }             // whether it has a picture
    virtual std::shared_ptr<Picture> Icon() const { return nullptr; }

    virtual Filters GetTargets() const { return {}; } // the filters that it contains

    // Achievements can share filters, so each achievement has to call this before it uses one.
    void SetAchievementId(const std::string& id) { achievementId = id; }

protected:
    std::string achievementId;

    FIELDS(BaseAchievementFilter, Asset)
};

// Returns the record of a finished play; null if the activity is about something else.
inline const MatchRecorder* PlayIn(const IFilterContext& context) {
    const auto* play = dynamic_cast<const MatchRecordContext*>(&context);
    return play ? play->Record.get() : nullptr;
}

// A condition of a play that is over.
class PlayFilter : public BaseAchievementFilter {
public:
    bool Check(const IFilterContext& context) final {
        const MatchRecorder* record = PlayIn(context);
        return record && Fits(*record);
    }

protected:
    virtual bool Fits(const MatchRecorder&) = 0;

    FIELDS(PlayFilter, BaseAchievementFilter)
};

// A condition for the result of a play. Challenges also check it while the song is running.
class IMatchResultFilter {
public:
    virtual ~IMatchResultFilter() = default;
    virtual bool IsBroken(const MatchRecorder&) const = 0; // whether it can't be met any more

    // Both describe the condition, usually with the current value, and in green if it is met.
    virtual std::string DescribeForRecord(const MatchRecorder&) const = 0;       // while the song is running
    virtual std::string DescribeForContext(const MatchRecordContext&) const = 0; // after the song
};

// Returns the filters in a list that implement IMatchResultFilter, in order.
std::vector<const IMatchResultFilter*> MatchResultFiltersOf(const Filters&);

const BaseAchievementFilter* FirstAvatarOf(const Filters&); // the first one with a picture, or null

// ---- texts

std::string Translated(const std::string& english);
std::string Colored(const char* color, const std::string& text);

template<class List, class Describe>
std::string JoinLines(const List& list, Describe describe, const char* between = "\n") {
    std::string lines;
    for (const auto& each : list) lines += (&each == &list.front() ? "" : between) + describe(each);
    return lines;
}

}
