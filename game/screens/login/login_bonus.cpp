#include "game/screens/login/login_bonus.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "engine/store/resources.h"
#include "game/core/player_data_store.h"
#include "game/progression/rewards/reward_system.h"
#include <algorithm>

namespace turnsong {

REGISTER(LoginBonusDayMaster)
REGISTER(LoginBonusMaster)
REGISTER(LoginBonusCollection)
STAND_IN(LoginBonusCollection, std::make_shared<LoginBonusCollection>)

std::shared_ptr<LoginBonusMaster> LoginBonusCollection::FindActive() const {
    const auto running = TimedAsset::Running(listLoginBonusMasters);
    const auto found = std::ranges::find_if(running, [](const auto& bonus) { return bonus->IsValid(); });
    return found == running.end() ? nullptr : *found;
}

bool LoginBonusMaster::IsValid() const {
    return std::ranges::all_of(days, [this](const LoginBonusDayMaster& day) {
        return AreValid(day.rewards, *this, Format("days/{}/rewards", day.day));
    });
}

int LoginBonusMaster::LoginDays() const { return PlayerDataStore::GetLoginDayCount(id); }

bool LoginBonusMaster::IsClaimed(const LoginBonusDayMaster& day) const {
    return PlayerDataStore::IsLoginBonusDayClaimed(id, day.day);
}

bool LoginBonusMaster::CanClaim(const LoginBonusDayMaster& day) const {
    return day.day <= LoginDays() && !IsClaimed(day);
}

bool LoginBonusMaster::HasRewardToClaim() const {
    return std::ranges::any_of(days, [this](const auto& day) { return CanClaim(day); });
}

bool LoginBonusMaster::IsOver() const {
    return std::ranges::all_of(days, [this](const auto& day) { return IsClaimed(day); });
}

void LoginBonusMaster::CountLogin() const { PlayerDataStore::GetLoginDayCount.Add(id, 1); }

void LoginBonusMaster::Claim(const LoginBonusDayMaster& day) const {
    if (!CanClaim(day)) return;
    PlayerDataStore::SetLoginBonusDayClaimed(id, day.day, 1);
    RewardSystem::ins->HandleReceivedRewards(day.rewards);
}

}
