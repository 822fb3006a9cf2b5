#include "game/catalogue/reward_data.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "game/core/language.h"

namespace turnsong {

REGISTER(RewardData)
REGISTER(ListRewardData)
REGISTER(ItemMaster)

std::string RewardData::Description() const { return Language::Choose(descriptions, description); }

}
