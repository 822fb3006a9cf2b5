#pragma once
#include "engine/base/asset.h"
#include "game/progression/record/play_activities.h"

namespace engine {
class Picture;
}

namespace turnsong {
using namespace engine;

// How far something that is counted has come. A target of 0: there is nothing to count.
struct AchievementProgress {
    int Current = 0, Target = 0;
};

class BaseAchievementFilter;
using FilterPtr = std::shared_ptr<BaseAchievementFilter>;
using Filters = std::vector<FilterPtr>;

// One condition of an achievement. Content sets the fields of its kinds, and combines them.
class BaseAchievementFilter : public Asset {
public:
    // Whether the news meets it. Some kinds also remember what they were asked about.
    virtual bool Check(const IFilterContext&) = 0;
    virtual std::string Description() const = 0; // in the player's language
    virtual AchievementProgress Progress() const { return {}; }

    // What it tells about the song or the week that it names
    virtual std::string ReplaceKeywords(std::string text) const { return text; } // "~singer~", "~week~", "~songName~"
    virtual bool IsAvatarAchievementFilter() const { return false; }             // whether it has a picture
    virtual std::shared_ptr<Picture> Icon() const { return nullptr; }

    virtual Filters GetTargets() const { return {}; } // the filters that it asks itself

    // Whom it serves from now on: achievements share their filters, and say so before they ask.
    void SetAchievementId(const std::string& id) { achievementId = id; }

protected:
    std::string achievementId;

    FIELDS(BaseAchievementFilter, Asset)
};

// The play that news are about, when it is over; none for other news.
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

// A condition of a play's result, which challenges also watch while the song runs.
class IMatchResultFilter {
public:
    virtual ~IMatchResultFilter() = default;
    virtual bool IsBroken(const MatchRecorder&) const = 0; // whatever may still happen, it can't be met any more

    // One line with what is asked and how it stands, green when that is enough.
    virtual std::string DescribeForRecord(const MatchRecorder&) const = 0;       // of a play that goes on
    virtual std::string DescribeForContext(const MatchRecordContext&) const = 0; // of one that is over
};

// Those of a list, in order.
std::vector<const IMatchResultFilter*> MatchResultFiltersOf(const Filters&);

const BaseAchievementFilter* FirstAvatarOf(const Filters&); // the first that has a picture; or none

// ---- words

std::string Translated(const std::string& english);
std::string Colored(const char* color, const std::string& text);

template<class List, class Describe>
std::string JoinLines(const List& list, Describe describe, const char* between = "\n") {
    std::string lines;
    for (const auto& each : list) lines += (&each == &list.front() ? "" : between) + describe(each);
    return lines;
}

}
