#include "game/progression/rewards/gacha.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "engine/store/resources.h"
#include "game/core/content_fault.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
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

bool GachaMaster::IsValid() const {
    const auto is = [this](bool isRight, const std::string& field, const char* fault) {
        if (!isRight) LogContentFault(*this, field, fault + std::string(", so this wheel is off"));
        return isRight;
    };
    Rewards rewards;
    for (const GachaRewardMaster& prize : listRewards) {
        rewards.push_back(prize.reward);
        if (!is(prize.weight >= 0, "listRewards/" + prize.name, "weighs less than nothing")) return false;
    }
    return AreValid(rewards, *this, "listRewards") &&
           is(SumOfWeights(listRewards) > 0, "listRewards", "weigh nothing") &&
           is(itemRequire != nullptr, "itemRequire", "is missing") &&
           is(numItemPerRound >= 0, "numItemPerRound", "is below 0");
}

std::vector<GachaPtr> GachaMasterCollection::GetActiveGachas() const {
    auto active = TimedAsset::Running(listGachaMaster);
    std::erase_if(active, [](const GachaPtr& gacha) { return !gacha->IsValid(); });
    return active;
}

std::vector<GachaItemData> GachaMasterCollection::GiveTickets() {
    std::vector<GachaItemData> given;
    const auto all = The<Resources>().Find<GachaMasterCollection>("gacha/GachaMasterCollection");
    if (GameConfig::GACHA_SYSTEM_ENABLE < 1 || !all) return given;
    for (const GachaPtr& gacha : all->GetActiveGachas()) {
        const int num = The<Random>().Range(1, GameConfig::MAX_NUM_ITEM_BONUS_EACH_SONG);
        PlayerDataStore::AddGachaItems(gacha->itemRequire->id, num);
        given.push_back({gacha->itemRequire, num});
    }
    return given;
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
    DebugLog::Log("PROB RAND = {}", place);
    DebugLog::Log("Reward result = {}", prize.reward->id);
    return prize;
}

}
