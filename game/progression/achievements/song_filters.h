#pragma once
#include "game/catalogue/song.h"
#include "game/progression/achievements/result_filters.h"

namespace turnsong {

// A play of any song of a week, in any mode. Weeks move when new ones come, so content names them by id.
class WeekFilter : public PlayFilter {
public:
    int week = 0;
    std::string weekId;
    bool useWeekId = false; // instead of `week`

    static std::shared_ptr<WeekFilter> Of(int week);
    int Week() const; // -1: there is no such week
    SongPtr GetFirstSong() const;

    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override;
    bool IsAvatarAchievementFilter() const override { return true; }
    std::shared_ptr<Picture> Icon() const override;

private:
    bool Fits(const MatchRecorder&) override;

    FIELDS(WeekFilter, PlayFilter, week, weekId, useWeekId)
};

// A play of one song, in any mode.
class SongFilter : public PlayFilter {
public:
    bool targetSpecificSong = false; // `songId`, else `songIndex` of the current list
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

// The last song of a story week, once each of its songs has been sung well enough there. It remembers them from run to
// run; a song that is sung worse is to be sung again. All filters of a week share that list, so a week has one at most
// that asks for it.
class StoryModeWeekFilter : public BaseAchievementFilter {
public:
    std::shared_ptr<class WeekFilter> weekFilter;
    std::shared_ptr<class MissFilter> missFilter; // none: it is enough to clear the week

    static std::shared_ptr<StoryModeWeekFilter> ToClear(int week); // however many notes are missed

    bool Check(const IFilterContext&) override;
    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override { return weekFilter->ReplaceKeywords(text); }
    bool IsAvatarAchievementFilter() const override { return true; }
    std::shared_ptr<Picture> Icon() const override { return weekFilter->Icon(); }
    Filters GetTargets() const override;

    FIELDS(StoryModeWeekFilter, BaseAchievementFilter, weekFilter, missFilter)
};

std::string WeekToOrdinal(int week); // "3rd" in English, else the plain number

}
