#include "game/flow/notices/frc_updt.h"
#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/scene/game.h"
#include "engine/scene/template.h"
#include "game/core/analytics_event_hub.h"
#include "game/flow/banners/cloud_ads_banner.h"
#include <algorithm>

namespace turnsong {

void FrcUpdt::Ask() {
    const auto show = [](const BannerDataList* banners) {
        const auto all = banners ? banners->list : std::vector<BannerData>();
        const auto update = std::ranges::find(all, BannerKind::FORCE_UPDATE, &BannerData::adsId);
        if (update == all.end()) return LogWarning("There is no word of an update");
        Instantiate("templates/notices/NewVersion", &The<Game>().root)->Need<FrcUpdt>().SetData(*update);
    };
    GSHelper::RQGetAdsData(The<Device>().packageId + ".Android", BannerKind::FORCE_UPDATE, {ForEver(), show});
}

void FrcUpdt::SetData(const BannerData& banner) {
    LogInfo("Force update {}", WriteJson(banner));
    url = banner.url;
    adsId = banner.adsId;
}

// If the address can't be opened, closes the notice, so that the player isn't locked out.
void FrcUpdt::OnClick() {
    const bool isOpened = The<Device>().OpenLink(url);
    AnalyticsEventHub::BannerEvents.OnBannerClicked(adsId);
    if (!isOpened) object->Destroy();
}

REGISTER(FrcUpdt)

}
