#pragma once
#include "game/flow/boards/leaderboard_records.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// Sends scores and performance points to the boards, and reads them:
//
//     ApplicationClient::Get<LeaderboardClient>().GetSongLeaderboard({song->id, GameMode::FreePlay}, onSuccess, onFailed);
//
// A call that a switch stops fails, too. Posts need neither callback.
class LeaderboardClient : public ServiceClient {
public:
    using ServiceClient::ServiceClient;
    template<class T> using OnSuccess = Callback<const T&>;

    static bool IsSongLeaderboardEnable();       // songs have boards
    static bool IsRankingEnabled();              // players are ranked by their performance points
    static bool HasBoard(const Song&, GameMode); // the lesson has none

    // Of a whole mode
    void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest&, OnSuccess<GetGameModeLeaderboardResponse>,
                                Callback<> onFailed);
    void PostGameModeScore(const PostGameModeScoreRequest&, OnSuccess<PostGameModeScoreResponse>, Callback<> onFailed);

    void GetSongLeaderboard(const GetSongLeaderboardRequest&, OnSuccess<GetSongLeaderboardResponse>,
                            Callback<> onFailed);
    void PostSongScore(const PostSongScoreRequest&, OnSuccess<PostedResponse> = {}, Callback<> onFailed = {});

    // All players by their points, and the songs that make up those of one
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
