#include "game/flow/boards/leaderboard_records.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "game/core/game_config.h"
#include "game/core/storage_registry.h"

namespace turnsong {

static PlayerStorage& Own() { return StorageRegistry::Instance().GetPlayerStorage(); }

// ---- rows

// A line break in another player's name would make it cover other rows.
static std::string OnOneLine(std::string_view text) { return Replace(std::string(text), "\n", " "); }

// Returns one of the parts of a key, which are joined by "_", or an empty text if there is no such part.
static std::string Part(const std::string& key, std::size_t index) {
    const auto parts = Split(key, "_");
    return index < parts.size() ? OnOneLine(parts[index]) : "";
}

std::string LeaderboardPlayer::Name() const { return OnOneLine(GamePlayer::Name()); }
std::string LeaderboardPlayer::AvatarId() const { return IsMainPlayer() ? Own().GetPlayerAvatarId() : avatarId; }

std::string SongLeaderboardPlayer::PlayerId() const { return Part(playerId, 0); }
std::string SongLeaderboardPlayer::Name() const { return IsMainPlayer() ? Own().GetPlayerName() : Part(playerId, 1); }

// The avatar is the last part of the key, and may itself contain "_", as names of pictures do.
std::string SongLeaderboardPlayer::AvatarId() const {
    if (IsMainPlayer()) return Own().GetPlayerAvatarId();
    const std::size_t begin = playerId.find('_', playerId.find('_') + 1);
    return Split(playerId, "_").size() < 3 ? "" : playerId.substr(begin + 1);
}

std::string LeaderboardSongPP::PlayerId() const { return Replace(Part(playerId, 0), "+", "_"); }
int LeaderboardSongPP::GameDifficult() const { return int(ReadInteger(Part(playerId, 1)).value_or(0)); }
int LeaderboardSongPP::MaxScore() const { return int(ReadInteger(Part(playerId, 2)).value_or(0)); }
std::string LeaderboardSongPP::Speed() const {
    return ShowNumber(ReadNumber(Replace(Part(playerId, 3), ",", ".")).value_or(1));
}

// ---- requests

BoardRequest::BoardRequest() {
    if (IsProvided<Settings>()) deviceId = Own().GetBoardPlayerId();
}

static std::string PlayerKey() {
    return Own().GetBoardPlayerId() + "_" + Own().GetPlayerName() + "_" + Own().GetPlayerAvatarId();
}
static std::string SongBoardKey(const std::string& songId, GameMode mode) {
    return The<Device>().packageId + "_" + NameOf(mode) + "_" + songId;
}
static std::string RankingKey() { return The<Device>().packageId + "_" + GameConfig::PP_RANKING_TABLE_KEY; }
static std::string PlayerBoardKey(const std::string& playerId) {
    return RankingKey() + "_" + (playerId.empty() ? Own().GetBoardPlayerId() : playerId);
}

GetSongLeaderboardRequest::GetSongLeaderboardRequest(const std::string& songId, GameMode mode)
    : leaderboardKey(SongBoardKey(songId, mode)) {}

PostSongScoreRequest::PostSongScoreRequest(const Song& song, GameMode mode, float value)
    : userKey(PlayerKey()), leaderboardKey(SongBoardKey(song.id, mode)), value(value), gameMode(int(mode)) {}

GetTotalPPLeaderboardRequest::GetTotalPPLeaderboardRequest()
    : leaderboardKey(RankingKey()), top(GameConfig::TOP_PLAYER_PP_RANKING), before(GameConfig::NUM_PLAYER_PP_BEFORE) {}

PostTotalPPRequest::PostTotalPPRequest(int total)
    : userKey(PlayerKey()), leaderboardKey(RankingKey()), value(total), maxRank(GameConfig::TOTAL_PLAYER_PP_RANKING) {}

GetPlayerPPLeaderboardRequest::GetPlayerPPLeaderboardRequest(const std::string& playerId)
    : leaderboardKey(PlayerBoardKey(playerId)), top(GameConfig::TOP_PP_EACH_PLAYER) {}

PostPlayerPPRequest::PostPlayerPPRequest(const std::string& songId, int pp, int maxPP, DifficultMode difficulty,
                                         float speed)
    : leaderboardKey(PlayerBoardKey("")), value(pp), maxRank(GameConfig::TOP_PP_EACH_PLAYER) {
    // On this leaderboard, `deviceId` identifies a song instead of a player. In keys, "_" separates the parts.
    deviceId = Replace(songId, "_", "+");
    userKey = Format("{}_{}_{}_{}", deviceId, int(difficulty), maxPP, speed);
}

REGISTER(LeaderboardPlayer)
REGISTER(SongLeaderboardPlayer)
REGISTER(LeaderboardPlayerPP)
REGISTER(LeaderboardSongPP)
REGISTER(BoardRequest)
REGISTER(PostGameModeScoreRequest)
REGISTER(GetGameModeLeaderboardResponse)
REGISTER(PostSongScoreRequest)
REGISTER(GetSongLeaderboardResponse)
REGISTER(PostTotalPPRequest)
REGISTER(GetTotalPPLeaderboardResponse)
REGISTER(PostPlayerPPRequest)
REGISTER(GetPlayerPPLeaderboardResponse)
REGISTER(PostedResponse)

}
