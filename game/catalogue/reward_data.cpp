#include "game/catalogue/reward_data.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/picture.h"
#include "game/core/content_fault.h"
#include "game/core/language.h"

namespace turnsong {

REGISTER(RewardData)
REGISTER(ListRewardData)
REGISTER(ItemMaster)

bool AreValid(const Rewards& rewards, const Asset& owner, const std::string& field) {
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        if (rewards[i] && rewards[i]->num >= 0) continue;
        LogContentFault(owner, Format("{}/{}", field, i), rewards[i] ? "has an amount below 0" : "is missing");
        return false;
    }
    return true;
}

std::string RewardData::Description() const { return Language::Choose(descriptions, description); }

}
