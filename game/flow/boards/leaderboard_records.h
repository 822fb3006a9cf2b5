#pragma once
#include "game/catalogue/song.h"
#include "game/core/game_player.h"
#include "game/services/cloud/extended_request.h"

// What is sent to the boards, and what comes back.
namespace turnsong {

// ---- rows

// A player on a board of scores. Nobody, until it is read: a row without an id is no player's own.
class LeaderboardPlayer : public GamePlayer {
public:
    LeaderboardPlayer() { name = playerId = gamePackageId = avatarId = ""; }

    float score = 0;

    std::string Name() const override;
    std::string AvatarId() const override; // the player's own follows what he has chosen now

    FIELDS(LeaderboardPlayer, GamePlayer, score)
};

// Most boards know a player by a key that joins his id, his name and his picture.
class SongLeaderboardPlayer : public LeaderboardPlayer {
public:
    std::string PlayerId() const override;
    std::string AvatarId() const override;
    std::string Name() const override;

    FIELDS(SongLeaderboardPlayer, LeaderboardPlayer)
};

// On the ranking of all players by their performance points.
class LeaderboardPlayerPP : public SongLeaderboardPlayer {
public:
    int index = 0; // the rank, from 1

    FIELDS(LeaderboardPlayerPP, SongLeaderboardPlayer, index)
};

// One of the songs that make up a player's points. Its key joins the song, the difficulty, the most points that it gives
// there and the speed.
class LeaderboardSongPP : public LeaderboardPlayer {
public:
    int index = 0;

    std::string PlayerId() const override; // of the song
    std::string Name() const override { return name; }
    int GameDifficult() const;
    int MaxScore() const;
    std::string Speed() const; // "1.5"

    FIELDS(LeaderboardSongPP, LeaderboardPlayer, index)
};

// ---- scores of a whole mode

// Others see what is sent to a board, so the device's own id isn't.
struct BoardRequest : ExtendedRequest {
    BoardRequest();

    FIELDS(BoardRequest, ExtendedRequest)
};

struct GetGameModeLeaderboardRequest : BoardRequest {
    std::string gameModeName;

    explicit GetGameModeLeaderboardRequest(GameMode mode) : gameModeName(NameOf(mode)) {}
};

struct PostGameModeScoreRequest {
    std::string gameModeName;
    int gameMode = 0;
    GamePlayer player;
    int score = 0;

    PostGameModeScoreRequest() = default;
    PostGameModeScoreRequest(GameMode mode, int score)
        : gameModeName(NameOf(mode)), gameMode(int(mode)), score(score) {}

    FIELDS(PostGameModeScoreRequest, NoBase, gameModeName, gameMode, player, score)
};

struct GetGameModeLeaderboardResponse {
    static constexpr const char* NEEDED = "topPlayers";
    std::vector<LeaderboardPlayer> topPlayers;

    FIELDS(GetGameModeLeaderboardResponse, NoBase, topPlayers)
};
using PostGameModeScoreResponse = GetGameModeLeaderboardResponse;

// ---- all other boards are told apart by a key

struct GetSongLeaderboardRequest {
    std::string leaderboardKey;

    GetSongLeaderboardRequest(const std::string& songId, GameMode);
};

struct PostSongScoreRequest : BoardRequest {
    std::string userKey, leaderboardKey;
    float value = 0;
    int gameMode = 0;

    PostSongScoreRequest() = default;
    PostSongScoreRequest(const Song&, GameMode, float value);

    FIELDS(PostSongScoreRequest, BoardRequest, userKey, leaderboardKey, value, gameMode)
};

struct GetSongLeaderboardResponse {
    static constexpr const char* NEEDED = "board";
    std::vector<SongLeaderboardPlayer> board;

    FIELDS(GetSongLeaderboardResponse, NoBase, board)
};

// Performance points: all players by their total, which is `value`.
struct GetTotalPPLeaderboardRequest : BoardRequest {
    std::string leaderboardKey;
    int top, before; // so many of the best, and of those above the player

    GetTotalPPLeaderboardRequest();
};

struct PostTotalPPRequest : BoardRequest {
    std::string userKey, leaderboardKey;
    int value = 0, maxRank = 0;

    PostTotalPPRequest() = default;
    explicit PostTotalPPRequest(int total);

    FIELDS(PostTotalPPRequest, BoardRequest, userKey, leaderboardKey, value, maxRank)
};

struct GetTotalPPLeaderboardResponse {
    static constexpr const char* NEEDED = "board";
    std::vector<LeaderboardPlayerPP> board, playerPosition; // the best, and the player with those above him

    FIELDS(GetTotalPPLeaderboardResponse, NoBase, board, playerPosition)
};

// A player's best songs. The place of a player is that of a song there.
struct GetPlayerPPLeaderboardRequest {
    std::string leaderboardKey;
    int top;

    explicit GetPlayerPPLeaderboardRequest(const std::string& playerId); // none: the player's own
};

struct PostPlayerPPRequest : BoardRequest {
    std::string userKey, leaderboardKey;
    int value = 0, maxRank = 0;

    PostPlayerPPRequest() = default;
    PostPlayerPPRequest(const std::string& songId, int pp, int maxPP, DifficultMode, float speed);

    FIELDS(PostPlayerPPRequest, BoardRequest, userKey, leaderboardKey, value, maxRank)
};

struct GetPlayerPPLeaderboardResponse {
    static constexpr const char* NEEDED = "board";
    std::vector<LeaderboardSongPP> board;

    FIELDS(GetPlayerPPLeaderboardResponse, NoBase, board)
};

// Of a post whose outcome nobody shows.
struct PostedResponse {
    FIELDS(PostedResponse, NoBase)
};

}
