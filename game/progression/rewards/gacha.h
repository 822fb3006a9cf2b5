#pragma once
#include "engine/base/math.h"
#include "engine/scene/template.h"
#include "game/catalogue/reward_data.h"
#include "game/catalogue/timed_asset.h"
#include <functional>

namespace turnsong {

// One prize of a wheel.
struct GachaRewardMaster {
    std::string name; // names the prize in the log; players don't see it
    std::shared_ptr<RewardData> reward;
    std::shared_ptr<Picture> icon;
    std::shared_ptr<Picture> customBgIcon; // background that replaces the default one
    Color customColor;
    float weight = 0; // its chance is its share of all weights

    FIELDS(GachaRewardMaster, NoBase, name, reward, icon, customBgIcon, customColor, weight)
};

// A wheel of prizes. Turning it costs tickets.
class GachaMaster : public TimedAsset {
public:
    std::string id;
    std::shared_ptr<ItemMaster> itemRequire;
    int numItemPerRound = 5; // tickets
    std::string description;
    std::vector<std::string> descriptions; // one for each language; if there are none, `description` is translated
    std::vector<GachaRewardMaster> listRewards;
    std::shared_ptr<Template> customGachaPopup; // replaces the default popup

    std::string DescriptionByCurrentLanguage() const;
    bool IsValid() const; // false disables the wheel; the reason is logged

    FIELDS(GachaMaster, TimedAsset, id, itemRequire, numItemPerRound, description, descriptions, listRewards,
           customGachaPopup)
};

using GachaPtr = CheckedPtr<GachaMaster>;

class GachaMasterCollection : public Asset {
public:
    std::vector<GachaPtr> listGachaMaster;

    std::vector<GachaPtr> GetActiveGachas() const;

    // Gives the player some tickets for each active wheel, after a song was won. Returns them.
    static std::vector<GachaItemData> GiveTickets();

    FIELDS(GachaMasterCollection, Asset, listGachaMaster)
};

namespace GachaDrawer {

// Returns the prize for a number from 0 to 100. Each prize has a range in proportion to its weight. A number on the
// border of two ranges belongs to the first one. If rounding errors leave a gap at the end, it belongs to the last one.
const GachaRewardMaster& PrizeAt(const std::vector<GachaRewardMaster>&, float place);
const GachaRewardMaster& Draw(const std::vector<GachaRewardMaster>&);

}

}
