#pragma once
#include "game/flow/boards/leaderboard_records.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// Reads the leaderboards, and sends scores and performance points to them:
//
//     ApplicationClient::Get<LeaderboardClient>().GetSongLeaderboard({song->id, GameMode::FreePlay}, onSuccess, onFailed);
//
// A request also fails if the configuration has switched it off. For posts, except PostGameModeScore, both callbacks
// can be omitted.
class LeaderboardClient : public ServiceClient {
public:
    using ServiceClient::ServiceClient;
    template<class T> using OnSuccess = Callback<const T&>;

    // Whether the configuration has switched on the leaderboards of songs, and the ranking by performance points.
    static bool IsSongLeaderboardEnable();
    static bool IsRankingEnabled();
    static bool HasBoard(const Song&, GameMode); // false for the tutorial, and in modes that aren't ranked

    // Leaderboards of a whole game mode
    void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest&, OnSuccess<GetGameModeLeaderboardResponse>,
                                Callback<> onFailed);
    void PostGameModeScore(const PostGameModeScoreRequest&, OnSuccess<PostGameModeScoreResponse>, Callback<> onFailed);

    void GetSongLeaderboard(const GetSongLeaderboardRequest&, OnSuccess<GetSongLeaderboardResponse>,
                            Callback<> onFailed);
    void PostSongScore(const PostSongScoreRequest&, OnSuccess<PostedResponse> = {}, Callback<> onFailed = {});

    // The ranking of all players by performance points, and the songs from which a player has them
    void GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest&, OnSuccess<GetTotalPPLeaderboardResponse>,
                               Callback<> onFailed);
    void PostTotalPP(const PostTotalPPRequest&, OnSuccess<PostedResponse> = {}, Callback<> onFailed = {});
    void GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest&, OnSuccess<GetPlayerPPLeaderboardResponse>,
                                Callback<> onFailed);
    void PostPlayerPP(const PostPlayerPPRequest&, OnSuccess<PostedResponse> = {}, Callback<> onFailed = {});

private:
    Routine Read(bool isOn, HttpPairs queries);
    template<class T> Routine Write(bool isOn, const T& post);
};

}
