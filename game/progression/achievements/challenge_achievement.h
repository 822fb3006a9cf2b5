#pragma once
#include "game/progression/achievements/achievement.h"
#include "game/progression/achievements/song_filters.h"

namespace turnsong {

// A task of a challenge: one song, played in a certain way. It can be solved again in each challenge that has it, by
// playing, or by an advert instead. How it has to be played is set when the song begins; its filters judge the result.
class ChallengeAchievement : public BaseAchievement {
public:
    std::shared_ptr<SongFilter> songFilter;
    DifficultMode difficultMode = DifficultMode::normal;
    std::vector<GameMode> gameModes; // what it can be laid over, the usual one first; none: free play

    SongPtr GetSong() const { return songFilter->GetSong(); } // none if it isn't there
    std::vector<GameMode> GameModes() const;
    std::string Description() const; // its conditions, one a line

    bool Check(const GameActivity&) override;
    bool Show() const override { return true; }

    // Its conditions while the song runs, and after it
    bool IsBroken(const MatchRecorder&) const;
    std::string DescribeFiltersForRecord(const MatchRecorder&) const;
    std::string DescribeFiltersForContext(const MatchRecordContext&) const; // with a sign behind each: met or missed
    std::string DescribeBreak(const MatchRecorder&) const;                  // with that sign behind what ended the song

    bool IsCompletedIn(const std::string& challengeId) const;
    bool HasStoredMarkIn(const std::string& challengeId) const; // by an advert
    void RecordInStorage(const std::string& challengeId) const; // by an advert
    void RecordPassedByPlayIn(const std::string& challengeId) const;

protected:
    std::string ReplaceKeywords(std::string text) const override;

    FIELDS(ChallengeAchievement, BaseAchievement, songFilter, difficultMode, gameModes)
};

}
