#pragma once
#include "game/catalogue/reward_data.h"
#include "game/catalogue/timed_asset.h"

namespace turnsong {

// One day of a login bonus. For example, the rewards of day 3 can be claimed once the player has opened the game on
// three days.
struct LoginBonusDayMaster {
    int day = 1;
    std::string dayText; // replaces "DAY 1", unless it is empty
    Rewards rewards;
    std::shared_ptr<Picture> iconReward;

    FIELDS(LoginBonusDayMaster, NoBase, day, dayText, rewards, iconReward)
};

// A login bonus: rewards for each day on which the player opens the game.
class LoginBonusMaster : public TimedAsset {
public:
    std::string id;
    std::vector<LoginBonusDayMaster> days;

    bool IsValid() const;  // false if its data are invalid; then it is disabled, and the reason is logged
    int LoginDays() const; // number of days on which the player opened the game while this bonus was active
    bool IsClaimed(const LoginBonusDayMaster&) const;
    bool CanClaim(const LoginBonusDayMaster&) const;
    bool HasRewardToClaim() const;
    bool IsOver() const; // all days were claimed

    void CountLogin() const;                      // call once a day
    void Claim(const LoginBonusDayMaster&) const; // gives the rewards, but only once

    FIELDS(LoginBonusMaster, TimedAsset, id, days)
};

class LoginBonusCollection : public Asset {
public:
    std::vector<std::shared_ptr<LoginBonusMaster>> listLoginBonusMasters;

    std::shared_ptr<LoginBonusMaster> FindActive() const; // the first that is active now, or null

    FIELDS(LoginBonusCollection, Asset, listLoginBonusMasters)
};

}
