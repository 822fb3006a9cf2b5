#pragma once
#include "engine/base/asset.h"
#include "engine/device/ads.h"
#include <memory>

namespace turnsong {
using namespace engine;

// Under which ids the ad networks know this game. Remote values can replace those of single kinds of ads.
class AdsData : public Asset {
public:
    std::string MEDIATION_APP_ID; // of the network that deals out others' ads
    std::string ads_app_id;       // of the direct one, and its kinds of ads:
    std::string ads_banner_id, ads_full_video_id, ads_reward_video_id, ads_reward_full_id, ads_app_open_ad_id;

    static std::shared_ptr<AdsData> GetInstance(); // without a file it has no ids, and the log says so
    const std::string& IdOf(AdKind) const;

    FIELDS(AdsData, Asset, MEDIATION_APP_ID, ads_app_id, ads_banner_id, ads_full_video_id, ads_reward_video_id,
           ads_reward_full_id, ads_app_open_ad_id)
};

}
