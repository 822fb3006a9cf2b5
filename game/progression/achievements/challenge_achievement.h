#pragma once
#include "game/progression/achievements/achievement.h"
#include "game/progression/achievements/song_filters.h"

namespace turnsong {

// A task of a challenge: to play one song in a certain way. Song, mode and difficulty are set when the song starts, and
// the filters judge the result. A task can be part of several challenges, and has to be solved in each of them, by
// playing or by watching an advert.
class ChallengeAchievement : public BaseAchievement {
public:
    std::shared_ptr<SongFilter> songFilter;
    DifficultMode difficultMode = DifficultMode::normal;
    std::vector<GameMode> gameModes; // modes in which it can be played, the default first; empty for free play

    SongPtr GetSong() const { return songFilter->GetSong(); } // null if it doesn't exist
    std::vector<GameMode> GameModes() const;
    std::string Description() const; // its conditions, one a line

    bool Check(const GameActivity&) override;
    bool Show() const override { return true; }

    // Its conditions while the song runs, and after it
    bool IsBroken(const MatchRecorder&) const;
    std::string DescribeFiltersForRecord(const MatchRecorder&) const;
    std::string DescribeFiltersForContext(const MatchRecordContext&) const; // with a sign behind each: met or missed
    std::string DescribeBreak(const MatchRecorder&) const; // with the "missed" sign behind those that ended the song

    bool IsCompletedIn(const std::string& challengeId) const;
    bool HasStoredMarkIn(const std::string& challengeId) const; // solved by an advert
    void RecordInStorage(const std::string& challengeId) const; // solves it by an advert
    void RecordPassedByPlayIn(const std::string& challengeId) const;

protected:
    std::string ReplaceKeywords(std::string text) const override;

    FIELDS(ChallengeAchievement, BaseAchievement, songFilter, difficultMode, gameModes)
};

}
