#pragma once
#include "engine/base/asset.h"
#include "engine/device/ads.h"
#include <memory>

namespace turnsong {
using namespace engine;

// The ids under which the ad networks know this game. Remote values can override the id of each kind of ad.
class AdsData : public Asset {
public:
    std::string MEDIATION_APP_ID; // for the mediation network, which serves the ads of several others
    // For the direct ad network: the game's id, then one for each kind of ad
    std::string ads_app_id;
    std::string ads_banner_id, ads_full_video_id, ads_reward_video_id, ads_reward_full_id, ads_app_open_ad_id;

    static std::shared_ptr<AdsData> GetInstance(); // if the file is missing, logs an error and returns no ids
    const std::string& IdOf(AdKind) const;

    FIELDS(AdsData, Asset, MEDIATION_APP_ID, ads_app_id, ads_banner_id, ads_full_video_id, ads_reward_video_id,
           ads_reward_full_id, ads_app_open_ad_id)
};

}
