#pragma once
#include "game/core/mode_table.h"
#include "game/core/player_pp_list.h"
#include "game/flow/boards/leaderboard_client.h"
#include <string>

namespace turnsong {

// Performance points depend on how well a song was played, and how demanding it is. Each song's highest points are
// stored, and players are ranked by a weighted sum of these, in which their best songs count most.
class PlayerPPSystem {
public:
    int totalNotes = 0; // the player's notes in this run
    int maxCombo = 0;

    static bool IsRankingEnabled() { return LeaderboardClient::IsRankingEnabled(); }
    static bool IsRankedGameMode(GameMode mode) { return ModeOf(mode).isRanked; }

    // `seconds` is the length of the music, `speedRatio` the highest speed of the notes as a multiple of the default,
    // and `noteGap` the average number of seconds between two notes.
    static int CalculateMaxPP(float seconds, float speedRatio, float noteGap, int bonus);
    static float GetDifficultyPPRatio(DifficultMode);
    int CalculatePlayerPP(float accuracy, int maxPP) const;

    static ListPlayerPPData LoadPPList();
    static bool UpdateBestPP(const std::string& songId, int pp); // returns whether this is the song's new best
    static int CalculateTotalPP();
};

}
