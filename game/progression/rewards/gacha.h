#pragma once
#include "engine/base/math.h"
#include "engine/scene/template.h"
#include "game/catalogue/reward_data.h"
#include "game/catalogue/timed_asset.h"
#include <functional>

namespace turnsong {

// One prize of a wheel.
struct GachaRewardMaster {
    std::string name; // for its authors
    std::shared_ptr<RewardData> reward;
    std::shared_ptr<Picture> icon;
    std::shared_ptr<Picture> customBgIcon; // behind it, instead of the usual one
    Color customColor;
    float weight = 0; // its chance is its share of all weights

    FIELDS(GachaRewardMaster, NoBase, name, reward, icon, customBgIcon, customColor, weight)
};

// A wheel of prizes that turns for tickets.
class GachaMaster : public TimedAsset {
public:
    std::string id;
    std::shared_ptr<ItemMaster> itemRequire;
    int numItemPerRound = 5; // tickets
    std::string description;
    std::vector<std::string> descriptions; // by language, where the table of texts isn't enough
    std::vector<GachaRewardMaster> listRewards;
    std::shared_ptr<Template> customGachaPopup; // instead of the usual one

    std::string DescriptionByCurrentLanguage() const;
    bool IsSound() const; // else it is off, and the log says why

    FIELDS(GachaMaster, TimedAsset, id, itemRequire, numItemPerRound, description, descriptions, listRewards,
           customGachaPopup)
};

using GachaPtr = std::shared_ptr<GachaMaster>;

class GachaMasterCollection : public Asset {
public:
    std::vector<GachaPtr> listGachaMaster;

    std::vector<GachaPtr> GetActiveGachas() const;

    // Some tickets of each wheel that runs now, for a song that was won.
    static std::vector<GachaItemData> GiveTickets();

    FIELDS(GachaMasterCollection, Asset, listGachaMaster)
};

namespace GachaDrawer {

// The prize at a place from 0 to 100 on a line on which each has as much room as its weight. What lies between two is
// the first one's, and what rounding leaves over the last one's.
const GachaRewardMaster& PrizeAt(const std::vector<GachaRewardMaster>&, float place);
const GachaRewardMaster& Draw(const std::vector<GachaRewardMaster>&);

}

}
