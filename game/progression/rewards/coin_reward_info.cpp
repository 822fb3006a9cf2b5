#include "game/progression/rewards/coin_reward_info.h"
#include "engine/base/register.h"

namespace turnsong {

void CoinRewardInfo::SetInfo(int coins) { coinText->text = std::to_string(coins); }

REGISTER(CoinRewardInfo)

}
