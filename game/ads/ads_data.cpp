#include "game/ads/ads_data.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/core/game_config.h"

namespace turnsong {

constexpr char PATH[] = "AndroidAdsData";

std::shared_ptr<AdsData> AdsData::GetInstance() {
    Resources& resources = The<Resources>();
    if (auto found = resources.Find<AdsData>(PATH)) return found;
    LogError("There is no {}: ads are asked for without ids", PATH);
    const auto empty = std::make_shared<AdsData>();
    resources.Add(PATH, empty);
    return empty;
}

const std::string& AdsData::IdOf(AdKind kind) const {
    const auto choose = [](const std::string& remote, const std::string& own) -> const std::string& {
        return remote.empty() ? own : remote;
    };
    switch (kind) {
    case AdKind::Banner: return choose(GameConfig::ADS_BANNER_ID, ads_banner_id);
    case AdKind::Interstitial: return choose(GameConfig::ADS_FULL_ID, ads_full_video_id);
    case AdKind::Rewarded: return choose(GameConfig::ADS_REWARD_ID, ads_reward_video_id);
    case AdKind::RewardedInterstitial: return choose(GameConfig::ADS_REWARD_FULL_ID, ads_reward_full_id);
    case AdKind::AppOpen: break;
    }
    return choose(GameConfig::ADS_OPEN_ADS_ID, ads_app_open_ad_id);
}

REGISTER(AdsData)

}
