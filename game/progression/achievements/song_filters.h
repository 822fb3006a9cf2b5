#pragma once
#include "game/catalogue/song.h"
#include "game/progression/achievements/result_filters.h"

namespace turnsong {

// Met by any song of a week, in any mode. Content should use the id: the numbers change when weeks are added.
class WeekFilter : public PlayFilter {
public:
    int week = 0;
    std::string weekId;
    bool useWeekId = false; // true for `weekId`, false for `week`

    static std::shared_ptr<WeekFilter> Of(int week);
    int Week() const; // -1 if there is no such week
    SongPtr GetFirstSong() const;

    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override;
    bool IsAvatarAchievementFilter() const override { return true; }
    std::shared_ptr<Picture> Icon() const override;

private:
    bool Fits(const MatchRecorder&) override;

    FIELDS(WeekFilter, PlayFilter, week, weekId, useWeekId)
};

// Met by one song, in any mode.
class SongFilter : public PlayFilter {
public:
    bool targetSpecificSong = false; // true for `songId`, false for `songIndex` in the current list
    int songIndex = 0;
    std::string songId;

    SongPtr GetSong() const;

    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override;
    bool IsAvatarAchievementFilter() const override { return true; }
    std::shared_ptr<Picture> Icon() const override;

private:
    bool Fits(const MatchRecorder&) override;

    FIELDS(SongFilter, PlayFilter, targetSpecificSong, songIndex, songId)
};

// Met when the player clears a story week. With a `missFilter`, the latest story play of each of its songs must meet
// that, too; a play with rising notes that doesn't meet it is ignored. The songs that do are stored in one list per
// week, so only one filter per week may have a `missFilter`.
class StoryModeWeekFilter : public BaseAchievementFilter {
public:
    std::shared_ptr<class WeekFilter> weekFilter;
    std::shared_ptr<class MissFilter> missFilter; // null if it is enough to clear the week

    static std::shared_ptr<StoryModeWeekFilter> ToClear(int week); // however many notes are missed

    bool Check(const IFilterContext&) override;
    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override { return weekFilter->ReplaceKeywords(text); }
    bool IsAvatarAchievementFilter() const override { return true; }
    std::shared_ptr<Picture> Icon() const override { return weekFilter->Icon(); }
    Filters GetTargets() const override;

    FIELDS(StoryModeWeekFilter, BaseAchievementFilter, weekFilter, missFilter)
};

std::string WeekToOrdinal(int week); // "3rd" in English, otherwise the plain number

}
