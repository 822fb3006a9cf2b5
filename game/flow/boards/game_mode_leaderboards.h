#pragma once
#include "game/core/game_mode.h"
#include <string>
#include <vector>

namespace turnsong {

// A player's place on a board.
struct LeaderboardPlayer {
    std::string PlayerId, Name;
    int score = 0;
};

// The best players of a game mode.
class ILeaderboardProvider {
public:
    virtual ~ILeaderboardProvider() = default;

    virtual std::vector<LeaderboardPlayer> TopPlayers() const = 0; // as far as known, the best first
    virtual void PostScore(int score) = 0;                         // if it is good enough for the board
};

// Of a mode that has no board.
class NullLeaderboardProvider : public ILeaderboardProvider {
public:
    std::vector<LeaderboardPlayer> TopPlayers() const override { return {}; }
    void PostScore(int score) override {}
};

// The boards of all game modes. There are none yet.
class GameModeLeaderboards {
public:
    static ILeaderboardProvider& GetLeaderboard(GameMode) {
        static NullLeaderboardProvider none;
        return none;
    }
};

}
