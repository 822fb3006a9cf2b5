#include "game/flow/boards/game_mode_leaderboards.h"
#include "engine/base/register.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

constexpr std::size_t PLACES = 100; // once a leaderboard has this many players, a score has to beat the lowest
constexpr std::array MODES_WITH_BOARD{GameMode::StoryMode, GameMode::FreePlay, GameMode::FreePlayNoteUp,
                                      GameMode::PlinkaroFreePlay};

GameModeLeaderboard::Players GameModeLeaderboard::TopPlayers() const {
    Players players = boardPlayers;
    std::ranges::stable_sort(players, std::greater(), &LeaderboardPlayer::score);
    return players;
}

bool GameModeLeaderboard::CanEnter(int score) const {
    if (boardPlayers.size() < PLACES) return score > 0;
    return float(score) > std::ranges::min_element(boardPlayers, {}, &LeaderboardPlayer::score)->score;
}

// Forgets the posted score if it isn't on the leaderboard, so that the player's score can be posted again. The earlier
// one may have been sent to a different service, or belong to a different player.
void GameModeLeaderboard::ForgetPostUnlessListed() const {
    const auto isListed = [posted = float(PostedScore(NameOf(mode)))](const LeaderboardPlayer& player) {
        return player.IsMainPlayer() && player.score >= posted;
    };
    if (std::ranges::none_of(boardPlayers, isListed)) PostedScore.Delete(NameOf(mode));
}

void GameModeLeaderboard::LoadTopPlayers(Callback<const Players&> onSuccess, Callback<> onFailed) {
    if (!boardPlayers.empty()) return onSuccess(TopPlayers());
    const auto take = [this, onSuccess, before = posts](const GetGameModeLeaderboardResponse& response) {
        if (before == posts) { // otherwise a post has returned a newer list
            boardPlayers = response.topPlayers;
            ForgetPostUnlessListed();
        }
        onSuccess(TopPlayers());
    };
    ApplicationClient::Get<LeaderboardClient>().GetGameModeLeaderboard(GetGameModeLeaderboardRequest(mode),
                                                                       {owner, take}, std::move(onFailed));
}

void GameModeLeaderboard::PostScore(int score, Callback<const Players&> onSuccess, Callback<> onFailed) {
    if (score <= PostedScore(NameOf(mode)) || !CanEnter(score)) return;
    const auto take = [this, score, onSuccess](const PostGameModeScoreResponse& response) {
        ++posts;
        boardPlayers = response.topPlayers;
        PostedScore.Set(NameOf(mode), std::max(score, PostedScore(NameOf(mode))));
        onSuccess(TopPlayers());
    };
    ApplicationClient::Get<LeaderboardClient>().PostGameModeScore({mode, score}, {owner, take}, std::move(onFailed));
}

ILeaderboardProvider& GameModeLeaderboards::GetLeaderboard(GameMode mode) {
    GameModeLeaderboards& all = Instance();
    if (all.leaderboards.empty())
        for (const GameMode one : MODES_WITH_BOARD)
            all.leaderboards.push_back(std::make_unique<GameModeLeaderboard>(one, all));
    const auto found = std::ranges::find(all.leaderboards, mode, &GameModeLeaderboard::mode);
    if (found == all.leaderboards.end()) return all.none;
    return **found;
}

REGISTER(GameModeLeaderboards)

}
