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
    std::string ads_app_id;       // for the direct ad network. The next line has the ids of its kinds of ads
    std::string ads_banner_id, ads_full_video_id, ads_reward_video_id, ads_reward_full_id, ads_app_open_ad_id;

    static std::shared_ptr<AdsData> GetInstance(); // logs an error and has no ids if the file is missing
    const std::string& IdOf(AdKind) const;

    FIELDS(AdsData, Asset, MEDIATION_APP_ID, ads_app_id, ads_banner_id, ads_full_video_id, ads_reward_video_id,
           ads_reward_full_id, ads_app_open_ad_id)
};

}
