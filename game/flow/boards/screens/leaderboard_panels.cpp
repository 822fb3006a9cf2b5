#include "game/flow/boards/screens/leaderboard_panels.h"
#include "engine/base/register.h"

namespace turnsong {
REGISTER(SongLeaderboardController)
REGISTER(PlayerPPRankingController)
}
