#pragma once
#include "game/progression/achievements/achievement.h"
#include "game/progression/achievements/song_filters.h"

namespace turnsong {

// A task of a challenge: to play one song in a certain way. Song, mode and difficulty are set when the song starts, and
// the filters judge the result. A task can be part of several challenges. In each of them it has to be solved, or
// skipped by watching an advert.
class ChallengeAchievement : public BaseAchievement {
public:
    std::shared_ptr<SongFilter> songFilter;
    DifficultMode difficultMode = DifficultMode::normal;
    std::vector<GameMode> gameModes; // modes in which it can be played, the default first; empty for free play

    SongPtr GetSong() const { return songFilter->GetSong(); } // null if it doesn't exist
    std::vector<GameMode> GameModes() const;
    std::string Description() const; // the conditions, one per line

    bool Check(const GameActivity&) override;
    bool Show() const override { return true; }

    bool IsBroken(const MatchRecorder&) const; // whether a condition can't be met any more

    // Return the conditions, one per line: during the song, after it, and after a missed condition has ended it
    std::string DescribeFiltersForRecord(const MatchRecorder&) const;
    std::string DescribeFiltersForContext(const MatchRecordContext&) const; // each followed by a sign: met or missed
    std::string DescribeBreak(const MatchRecorder&) const; // the "missed" sign follows those that ended the song

    bool IsCompletedIn(const std::string& challengeId) const;
    bool HasStoredMarkIn(const std::string& challengeId) const; // whether the player skipped the task with an advert
    void RecordInStorage(const std::string& challengeId) const; // call this after the advert that skips the task
    void RecordPassedByPlayIn(const std::string& challengeId) const;

protected:
    std::string ReplaceKeywords(std::string text) const override;

    FIELDS(ChallengeAchievement, BaseAchievement, songFilter, difficultMode, gameModes)
};

}
