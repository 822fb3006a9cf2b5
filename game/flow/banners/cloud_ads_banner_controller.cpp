#include "game/flow/banners/cloud_ads_banner_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/core/common_extensions.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/storage_registry.h"
#include "game/flow/banners/ads_banner_client.h"
#include "game/services/cloud/application_client.h"
#include "game/services/remote/remote_config.h"
#include "game/ui/widgets/shade.h"

namespace turnsong {

static AdsBannerStorage& Kept() { return StorageRegistry::Instance().GetAdsBannerStorage(); }

static bool AreWanted() {
    return GameConfig::USE_CLASSIC_ADS_BANNER <= 0 && GameConfig::IS_SHOW_MY_ADS_POPUP >= 1 &&
           GameConfig::IS_CALL_API_REQUEST >= 1;
}

static bool IsCatalogueThere() {
    const auto& loader = SongDataLoaderController::ins;
    return !loader || loader->isDownloadedSongData || loader->isSkipDownload;
}

void CloudAdsBannerController::Start() { StartRoutine(Run()); }

Routine CloudAdsBannerController::Run() {
    co_yield Until{[] { return RemoteConfig::ins && RemoteConfig::ins->isLoad && IsCatalogueThere(); }};
    if (!AreWanted()) co_return;
    if (Kept().CanSubmitBannerEvents()) SubmitCounters();
    const CloudAdsBannerCollection kept = Kept().GetCachedBanners();
    if (!kept.Expired()) {
        DebugLog::Log("LOAD BANNER FROM CACHE");
        co_yield ShowBanners(kept);
        co_return;
    }
    // The banners are cached even if the player has left this screen in the meantime.
    const auto take = [self = Ref<CloudAdsBannerController>(this)](const CloudAdsBannerCollection& fresh) {
        if (self) self->StartRoutine(self->ShowBanners(fresh));
        Kept().SaveCachedBanners(fresh);
    };
    ApplicationClient::Get<AdsBannerClient>().GetBanners(
        {ForEver(), take}, {ForEver(), [] { DebugLog::LogError("Could not get banner"); }});
}

// The counters keep their values until the service has confirmed them.
void CloudAdsBannerController::SubmitCounters() {
    const BannerCounterCollection counted = Kept().GetBannerCounters();
    LogInfo("SUBMIT BANNER EVENT {}", counted.bannerCounters.size());
    if (counted.bannerCounters.empty()) return;
    Kept().SaveEventSubmissionTime();
    ApplicationClient::Get<AdsBannerClient>().SubmitBannerEvents(
        counted.bannerCounters, {ForEver(), [counted] { Kept().ForgetBannerCounters(counted); }});
}

void CloudAdsBannerController::Show(CloudAdsBannerItemController& place, const CloudAdsBannerCollection& all,
                                    const char* kind) {
    const auto banners = GetBannersOfKind(all, kind);
    if (banners.empty()) return;
    place.Show(banners);
    if (place.object->IsActive()) Kept().RecordBannerViews({banners.front().Id});
}

// Banners that cover the screen wait for each other, and for everything else that covers it.
Routine CloudAdsBannerController::ShowBanners(CloudAdsBannerCollection all) {
    DebugLog::Log("{}", CommonExtensions::ToJson(all));
    const Until isFree{[] { return !Shade::IsUp(); }};
    Show(*homeAdsBanner, all, BannerKind::HOME);
    Show(*supportAdsBanner, all, BannerKind::SUPPORT);
    const auto large = GetBannersOfKind(all, BannerKind::FULLSCREEN);
    const bool isLargeOff = GameConfig::CLOUD_ADS_BANNER_FULL_ENABLE <= 0;
    // Counts as a view, although the banner isn't shown.
    if (isLargeOff && !large.empty()) Kept().RecordBannerViews({large.front().Id});
    co_yield isFree;
    Show(*forceUpdateBanner, all, BannerKind::FORCE_UPDATE);
    co_yield isFree;
    if (!isLargeOff) Show(*fullScreenAdsBanner, all, BannerKind::FULLSCREEN);
}

REGISTER(CloudAdsBannerController)

}
