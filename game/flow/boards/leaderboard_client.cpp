#include "game/flow/boards/leaderboard_client.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"
#include "game/services/cloud/application_client.h"
#include "game/services/cloud/cloud_service.h"

namespace turnsong {

SERVICE_CLIENT(LeaderboardClient, LeaderboardClient)

bool LeaderboardClient::IsSongLeaderboardEnable() {
    return GameConfig::IS_ENABLE_SONG_LEADERBOARD >= 1 && GameConfig::IS_CALL_API_REQUEST > 0;
}
bool LeaderboardClient::IsRankingEnabled() {
    return GameConfig::PP_RANKING_ENABLE >= 1 && GameConfig::IS_CALL_API_REQUEST > 0;
}
bool LeaderboardClient::HasBoard(const Song& song, GameMode mode) {
    return IsSongLeaderboardEnable() && song.id != Song::TutorialId && ModeOf(mode).isRanked;
}

// ---- leaderboards of a whole mode

void LeaderboardClient::GetGameModeLeaderboard(const GetGameModeLeaderboardRequest& request,
                                               OnSuccess<GetGameModeLeaderboardResponse> onSuccess, Callback<> onFailed) {
    const CloudService service = CloudService::Find("leaderboard");
    const HttpPairs queries{{"os", request.os},
                            {"deviceId", request.deviceId},
                            {"gamePackageId", request.gamePackageId},
                            {"gameModeName", request.gameModeName}};
    SendRequest(httpClient->Get(service.address + "/", service.Headers(), queries), std::move(onSuccess),
                std::move(onFailed));
}

void LeaderboardClient::PostGameModeScore(const PostGameModeScoreRequest& request,
                                          OnSuccess<PostGameModeScoreResponse> onSuccess, Callback<> onFailed) {
    const CloudService service = CloudService::Find("leaderboard");
    SendRequest(httpClient->Post(service.address + "/player", request, service.Headers()), std::move(onSuccess),
                std::move(onFailed));
}

// ---- other leaderboards. Posts contain the player's name, so they are logged only in debug mode.

Routine LeaderboardClient::Read(bool isOn, HttpPairs queries) {
    if (!isOn) return {};
    const CloudService service = CloudService::Find("songLeaderboard");
    return httpClient->Get(service.address + "/leaderboard", service.Headers(), std::move(queries));
}

template<class T> Routine LeaderboardClient::Write(bool isOn, const T& post) {
    if (!isOn) return {};
    const CloudService service = CloudService::Find("songLeaderboard");
    return httpClient->Post(service.address + "/leaderboard", post, service.Headers());
}

void LeaderboardClient::GetSongLeaderboard(const GetSongLeaderboardRequest& request,
                                           OnSuccess<GetSongLeaderboardResponse> onSuccess, Callback<> onFailed) {
    SendRequest(Read(IsSongLeaderboardEnable(), {{"leaderboardKey", request.leaderboardKey}}), std::move(onSuccess),
                std::move(onFailed));
}

void LeaderboardClient::PostSongScore(const PostSongScoreRequest& request, OnSuccess<PostedResponse> onSuccess,
                                      Callback<> onFailed) {
    if (IsSongLeaderboardEnable()) DebugLog::Log("PostSongScore {}", WriteJson(request, true));
    SendRequest(Write(IsSongLeaderboardEnable(), request), std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest& request,
                                              OnSuccess<GetTotalPPLeaderboardResponse> onSuccess, Callback<> onFailed) {
    if (IsRankingEnabled())
        DebugLog::Log(
            "GetTotalPPLeaderboard :: request param :: leaderboardKey = {} deviceId = {} top = {} before = {}",
            request.leaderboardKey, request.deviceId, request.top, request.before);
    const HttpPairs queries{{"leaderboardKey", request.leaderboardKey},
                            {"deviceId", request.deviceId},
                            {"top", std::to_string(request.top)},
                            {"before", std::to_string(request.before)}};
    SendRequest(Read(IsRankingEnabled(), queries), std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::PostTotalPP(const PostTotalPPRequest& request, OnSuccess<PostedResponse> onSuccess,
                                    Callback<> onFailed) {
    if (IsRankingEnabled()) DebugLog::Log("PostTotalPP {}", WriteJson(request, true));
    SendRequest(Write(IsRankingEnabled(), request), std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest& request,
                                               OnSuccess<GetPlayerPPLeaderboardResponse> onSuccess, Callback<> onFailed) {
    const HttpPairs queries{{"leaderboardKey", request.leaderboardKey}, {"top", std::to_string(request.top)}};
    SendRequest(Read(IsRankingEnabled(), queries), std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::PostPlayerPP(const PostPlayerPPRequest& request, OnSuccess<PostedResponse> onSuccess,
                                     Callback<> onFailed) {
    if (IsRankingEnabled()) DebugLog::Log("PostPlayerPP {}", WriteJson(request, true));
    SendRequest(Write(IsRankingEnabled(), request), std::move(onSuccess), std::move(onFailed));
}

}
