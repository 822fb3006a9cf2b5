#pragma once
#include "game/catalogue/reward_data.h"
#include "game/catalogue/timed_asset.h"

namespace turnsong {

// A day of a bonus: it can be claimed once the player has come back on that many days.
struct LoginBonusDayMaster {
    int day = 1;
    std::string dayText; // instead of "DAY 1"
    Rewards rewards;
    std::shared_ptr<Picture> iconReward;

    FIELDS(LoginBonusDayMaster, NoBase, day, dayText, rewards, iconReward)
};

// Something for each day on which the player comes back.
class LoginBonusMaster : public TimedAsset {
public:
    std::string id;
    std::vector<LoginBonusDayMaster> days;

    bool IsSound() const;  // else it is off, and the log says why
    int LoginDays() const; // on which he came back while this bonus was the one
    bool IsClaimed(const LoginBonusDayMaster&) const;
    bool CanClaim(const LoginBonusDayMaster&) const;
    bool HasRewardToClaim() const;
    bool IsOver() const; // all days were claimed

    void CountLogin() const;                      // once a day
    void Claim(const LoginBonusDayMaster&) const; // with its rewards, once

    FIELDS(LoginBonusMaster, TimedAsset, id, days)
};

class LoginBonusCollection : public Asset {
public:
    std::vector<std::shared_ptr<LoginBonusMaster>> listLoginBonusMasters;

    std::shared_ptr<LoginBonusMaster> InForce() const; // the first one that runs

    FIELDS(LoginBonusCollection, Asset, listLoginBonusMasters)
};

}
