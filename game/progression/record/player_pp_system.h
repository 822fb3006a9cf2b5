#pragma once
#include "game/core/mode_table.h"
#include "game/core/player_pp_list.h"
#include "game/flow/boards/leaderboard_client.h"
#include <string>

namespace turnsong {

// Performance points: how well a song was played, by how demanding it is. The best ones of each player are kept, and
// their sum ranks the players.
class PlayerPPSystem {
public:
    int totalNotes = 0; // of the player, in this run
    int maxCombo = 0;

    static bool IsRankingEnabled() { return LeaderboardClient::IsRankingEnabled(); }
    static bool IsRankedGameMode(GameMode mode) { return ModeOf(mode).isRanked; }

    // `seconds` of music, the fastest notes, and the usual seconds between two of them.
    static int CalculateMaxPP(float seconds, float speedRatio, float noteGap, int bonus);
    static float GetDifficultyPPRatio(DifficultMode);
    int CalculatePlayerPP(float accuracy, int maxPP) const;

    static ListPlayerPPData LoadPPList();
    static bool UpdateBestPP(const std::string& songId, int pp); // true when it is the song's best
    static int CalculateTotalPP();
};

}
