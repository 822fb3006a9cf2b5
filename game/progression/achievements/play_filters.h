#pragma once
#include "game/progression/achievements/achievement_filter.h"

namespace turnsong {

// Conditions for how and when a song was played.

class GameModeFilter : public PlayFilter {
public:
    std::string gameMode = "FreePlay"; // name of the mode; if there is no such mode, the filter is never met
    bool playedInMode = true;          // if false, a play in any other mode meets the filter

    std::optional<GameMode> Mode() const;

    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override; // "~mode~"

private:
    bool Fits(const MatchRecorder&) override;
    std::string NameOfMode() const;

    FIELDS(GameModeFilter, PlayFilter, gameMode, playedInMode)
};

class DifficultyModeFilter : public PlayFilter {
public:
    DifficultMode difficultMode = DifficultMode::easy;

    std::string Description() const override;

private:
    bool Fits(const MatchRecorder& record) override { return record.difficulty == difficultMode; }

    FIELDS(DifficultyModeFilter, PlayFilter, difficultMode)
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };
NAMED_VALUES(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

class PlayAtDayOfWeekFilter : public PlayFilter {
public:
    DayOfWeek dayOfWeek = DayOfWeek::Sunday;
    float fromHour = 0, toHour = 0; // hours of that day, both inclusive; minutes are ignored

    std::string Description() const override;

private:
    bool Fits(const MatchRecorder&) override;

    FIELDS(PlayAtDayOfWeekFilter, PlayFilter, dayOfWeek, fromHour, toHour)
};

// Met if the player pressed exactly `limitLane` different lanes during the song.
class LimitLaneFilter : public PlayFilter {
public:
    int limitLane = 0;

    std::string Description() const override;

private:
    bool Fits(const MatchRecorder& record) override { return record.CountPressedLanes() == limitLane; }

    FIELDS(LimitLaneFilter, PlayFilter, limitLane)
};

// Met by an event that an animation sends; see ActionEvent.
class ActionEventFilter : public BaseAchievementFilter {
public:
    std::string eventId;

    bool Check(const IFilterContext&) override;
    std::string Description() const override;

    FIELDS(ActionEventFilter, BaseAchievementFilter, eventId)
};

}
