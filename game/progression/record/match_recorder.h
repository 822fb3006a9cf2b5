#pragma once
#include "engine/base/clock.h"
#include "game/core/game_mode.h"
#include "game/core/judgements.h"
#include <algorithm>
#include <string>
#include <vector>

namespace turnsong {

enum class GameResultType { WIN, LOSE, CHALLENGE_BROKEN };
NAMED_VALUES(GameResultType, WIN, LOSE, CHALLENGE_BROKEN)

// The record of one play, for achievements, challenges and the result.
class MatchRecorder : public HitCounts {
public:
    MatchRecorder() = default;
    MatchRecorder(std::string songId, int week, std::string weekId, DifficultMode difficulty)
        : difficulty(difficulty), week(week), weekId(std::move(weekId)), songId(std::move(songId)) {}
    virtual ~MatchRecorder() = default;

    int score = 0;
    int rating = 0;     // 1 to 99, smaller is better
    float accuracy = 0; // percent
    Date date;          // local time
    DifficultMode difficulty = DifficultMode::easy;
    int week = 0;
    std::string weekId, songId;
    bool isClearWeek = false, isTryWeek = false;
    bool isWin = true;
    bool isJudged = false;         // achievements have already been checked
    std::vector<int> pressedLanes; // without duplicates

    void AddLane(int lane) {
        if (std::ranges::find(pressedLanes, lane) == pressedLanes.end()) pressedLanes.push_back(lane);
    }
    int CountPressedLanes() const { return int(pressedLanes.size()); }

    virtual GameMode GetGameMode() const { return gameMode; }
    void SetGameMode(GameMode mode) { gameMode = mode; }

    std::string ToString() const; // for the log

private:
    GameMode gameMode = GameMode::FreePlay;
};

class DuelMatchRecorder : public MatchRecorder {
public:
    using MatchRecorder::MatchRecorder;
    GameMode GetGameMode() const override { return GameMode::TwoZorbel; }
};

}
