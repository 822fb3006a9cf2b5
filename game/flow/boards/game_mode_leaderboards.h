#pragma once
#include "game/core/singleton.h"
#include "game/core/stored.h"
#include "game/flow/boards/leaderboard_client.h"

namespace turnsong {

// The best players of a game mode.
class ILeaderboardProvider {
public:
    using Players = std::vector<LeaderboardPlayer>;
    virtual ~ILeaderboardProvider() = default;

    virtual Players TopPlayers() const = 0; // as far as known, the best first
    virtual void LoadTopPlayers(Callback<const Players&> onSuccess, Callback<> onFailed) = 0; // asks once
    // If it is better than what was posted before, and good enough for the board. Else nobody is called.
    virtual void PostScore(int score, Callback<const Players&> onSuccess = {}, Callback<> onFailed = {}) = 0;
};

// Of a mode that has no board.
class NullLeaderboardProvider : public ILeaderboardProvider {
public:
    Players TopPlayers() const override { return {}; }
    void LoadTopPlayers(Callback<const Players&> onSuccess, Callback<>) override { onSuccess({}); }
    void PostScore(int, Callback<const Players&>, Callback<>) override {}
};

class GameModeLeaderboard : public ILeaderboardProvider {
public:
    // The owner outlives its calls.
    GameModeLeaderboard(GameMode mode, const Thing& owner) : mode(mode), owner(&owner) {}

    static constexpr Stored<int, std::string> PostedScore{"Leaderboard{}"}; // the player's best that it has, by mode
    const GameMode mode;

    Players TopPlayers() const override;
    void LoadTopPlayers(Callback<const Players&> onSuccess, Callback<> onFailed) override;
    void PostScore(int score, Callback<const Players&> onSuccess = {}, Callback<> onFailed = {}) override;

private:
    bool CanEnter(int score) const;
    void ForgetPostUnlessListed() const;

    const Thing* owner;
    Players boardPlayers; // as they came last
    int posts = 0;        // that were answered
};

// The boards of all game modes:
//
//     GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode).PostScore(score);
class GameModeLeaderboards : public Singleton<GameModeLeaderboards> {
public:
    static ILeaderboardProvider& GetLeaderboard(GameMode);

private:
    std::vector<std::unique_ptr<GameModeLeaderboard>> leaderboards; // made when first asked for
    NullLeaderboardProvider none;

    FIELDS(GameModeLeaderboards, Component)
};

}
