#pragma once
#include "game/catalogue/song.h"
#include "game/core/game_player.h"
#include "game/services/cloud/extended_request.h"

// Requests to the leaderboards, and the responses.
//
//     leaderboard          get                            post                      what is posted
//     of a game mode       GetGameModeLeaderboardRequest  PostGameModeScoreRequest  best score in this mode
//     of a song            GetSongLeaderboardRequest      PostSongScoreRequest      best score in this song
//     of all players       GetTotalPPLeaderboardRequest   PostTotalPPRequest        performance points (PP), total
//     of a player's songs  GetPlayerPPLeaderboardRequest  PostPlayerPPRequest       performance points for one song
//
// Performance points depend on how well a song was played, and how demanding it is; see PlayerPPSystem.
//
//     field           meaning
//     value           what is posted; for game modes it is called `score`
//     leaderboardKey  selects the leaderboard, except for game modes
//     userKey         identifies a row and contains what it shows: the player's id, name and avatar, or a song's data
//     maxRank         the last rank that the service keeps; 0 for all
namespace turnsong {

// ---- rows

// A player on a leaderboard of scores. GamePlayer() fills in the data of this device's player. The constructor here
// clears it, because otherwise a row without an id would count as the player's own.
class LeaderboardPlayer : public GamePlayer {
public:
    LeaderboardPlayer() { name = playerId = gamePackageId = avatarId = ""; }

    float score = 0;

    std::string Name() const override;
    std::string AvatarId() const override; // on the player's own row, the avatar that is selected now

    FIELDS(LeaderboardPlayer, GamePlayer, score)
};

// A player on a song's leaderboard, or in the ranking. There, `playerId` is a key that joins id, name and avatar.
class SongLeaderboardPlayer : public LeaderboardPlayer {
public:
    std::string PlayerId() const override;
    std::string AvatarId() const override;
    std::string Name() const override;

    FIELDS(SongLeaderboardPlayer, LeaderboardPlayer)
};

// A player in the ranking by performance points.
class LeaderboardPlayerPP : public SongLeaderboardPlayer {
public:
    int index = 0; // the rank, from 1

    FIELDS(LeaderboardPlayerPP, SongLeaderboardPlayer, index)
};

// One of the songs from which a player has performance points. Its key joins the song's id, the difficulty, the maximum
// of points, and the speed.
class LeaderboardSongPP : public LeaderboardPlayer {
public:
    int index = 0;

    std::string PlayerId() const override; // the song's id
    std::string Name() const override { return name; }
    int GameDifficult() const;
    int MaxScore() const;
    std::string Speed() const; // for example "1.5"

    FIELDS(LeaderboardSongPP, LeaderboardPlayer, index)
};

// ---- scores of a whole mode

// Other players can see what is sent to a leaderboard, so `deviceId` is the player's public id here, not the device's.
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

// ---- all other leaderboards; they are identified by a key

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

// The ranking of all players.
struct GetTotalPPLeaderboardRequest : BoardRequest {
    std::string leaderboardKey;
    int top, before; // how many of the best players to return, and how many just above the player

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
    std::vector<LeaderboardPlayerPP> board, playerPosition; // the best players, and the player with those just above

    FIELDS(GetTotalPPLeaderboardResponse, NoBase, board, playerPosition)
};

// A player's best songs. On this leaderboard, the rows are songs instead of players.
struct GetPlayerPPLeaderboardRequest {
    std::string leaderboardKey;
    int top;

    explicit GetPlayerPPLeaderboardRequest(const std::string& playerId); // empty for the player of this device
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

// For posts whose outcome isn't shown.
struct PostedResponse {
    FIELDS(PostedResponse, NoBase)
};

}
