#pragma once
#include "game/core/singleton.h"
#include "game/core/stored.h"
#include "game/flow/boards/leaderboard_client.h"

namespace turnsong {

// The leaderboard of a game mode.
class ILeaderboardProvider {
public:
    using Players = std::vector<LeaderboardPlayer>;
    virtual ~ILeaderboardProvider() = default;

    virtual Players TopPlayers() const = 0; // the best first; empty until a request was successful
    // Asks the service, unless the list is already known.
    virtual void LoadTopPlayers(Callback<const Players&> onSuccess, Callback<> onFailed) = 0;
    // Posts the score if it is better than the last one posted and good enough for the leaderboard. Otherwise, neither
    // callback is called.
    virtual void PostScore(int score, Callback<const Players&> onSuccess = {}, Callback<> onFailed = {}) = 0;
};

// For modes without a leaderboard.
class NullLeaderboardProvider : public ILeaderboardProvider {
public:
    Players TopPlayers() const override { return {}; }
    void LoadTopPlayers(Callback<const Players&> onSuccess, Callback<>) override { onSuccess({}); }
    void PostScore(int, Callback<const Players&>, Callback<>) override {}
};

class GameModeLeaderboard : public ILeaderboardProvider {
public:
    // Answers that arrive after `owner` was destroyed are ignored.
    GameModeLeaderboard(GameMode mode, const Thing& owner) : mode(mode), owner(&owner) {}

    static constexpr Stored<int, std::string> PostedScore{"Leaderboard{}"}; // the best posted score of each mode
    const GameMode mode;

    Players TopPlayers() const override;
    void LoadTopPlayers(Callback<const Players&> onSuccess, Callback<> onFailed) override;
    void PostScore(int score, Callback<const Players&> onSuccess = {}, Callback<> onFailed = {}) override;

private:
    bool CanEnter(int score) const;
    void ForgetPostUnlessListed() const;

    const Thing* owner;
    Players boardPlayers; // from the last answer
    int posts = 0;        // number of answered posts; each answer contains a newer list
};

// The boards of all game modes:
//
//     GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode).PostScore(score);
class GameModeLeaderboards : public Singleton<GameModeLeaderboards> {
public:
    static ILeaderboardProvider& GetLeaderboard(GameMode);

private:
    std::vector<std::unique_ptr<GameModeLeaderboard>> leaderboards; // created on first use
    NullLeaderboardProvider none;

    FIELDS(GameModeLeaderboards, Component)
};

}
