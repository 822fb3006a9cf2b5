#include "game/progression/rewards/gacha.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "game/core/content_fault.h"
#include "game/core/debug_log.h"
#include "game/core/language.h"
#include <numeric>

namespace turnsong {

REGISTER(GachaRewardMaster)
REGISTER(GachaMaster)
REGISTER(GachaMasterCollection)

static float SumOfWeights(const std::vector<GachaRewardMaster>& prizes) {
    return std::accumulate(prizes.begin(), prizes.end(), 0.0f,
                           [](float sum, const GachaRewardMaster& prize) { return sum + prize.weight; });
}

std::string GachaMaster::DescriptionByCurrentLanguage() const { return Language::Choose(descriptions, description); }

bool GachaMaster::IsSound() const {
    const auto is = [this](bool isRight, const std::string& field, const char* fault) {
        if (!isRight) TellFault(*this, field, fault + std::string(", so this wheel is off"));
        return isRight;
    };
    for (std::size_t i = 0; i < listRewards.size(); ++i) {
        const std::string prize = "listRewards/" + std::to_string(i);
        if (!is(listRewards[i].reward != nullptr, prize + "/reward", "is missing")) return false;
        if (!is(listRewards[i].reward->num >= 0, prize + "/reward/num", "is below 0")) return false;
        if (!is(listRewards[i].weight >= 0, prize + "/weight", "is below 0")) return false;
    }
    return is(itemRequire != nullptr, "itemRequire", "is missing") &&
           is(numItemPerRound >= 0, "numItemPerRound", "is below 0") &&
           is(SumOfWeights(listRewards) > 0, "listRewards", "weigh nothing");
}

std::vector<GachaPtr> GachaMasterCollection::GetActiveGachas() const {
    auto active = TimedAsset::Running(listGachaMaster);
    std::erase_if(active, [](const GachaPtr& gacha) { return !gacha->IsSound(); });
    return active;
}

const GachaRewardMaster& GachaDrawer::PrizeAt(const std::vector<GachaRewardMaster>& prizes, float place) {
    const float sum = SumOfWeights(prizes);
    float end = 0;
    for (const GachaRewardMaster& prize : prizes) {
        end += prize.weight / sum * 100;
        if (place <= end) return prize;
    }
    return prizes.back();
}

const GachaRewardMaster& GachaDrawer::Draw(const std::vector<GachaRewardMaster>& prizes) {
    const float place = The<Random>().Range(0.0f, 100.0f);
    const GachaRewardMaster& prize = PrizeAt(prizes, place);
    DebugLog::Log("PROB RAND = {}, Reward result = {}", place, prize.reward->id);
    return prize;
}

}
