#include "game/flow/banners/cloud_ads_banner_item_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/common_extensions.h"
#include "game/core/debug_log.h"
#include "game/core/download_folders.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/storage_registry.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

void CloudAdsBannerItemController::Show(std::vector<CloudAdsBanner> given) {
    banners = std::move(given);
    currentIndex = 0;
    Switch(btnNext, banners.size() > 1);
    Switch(btnPrev, banners.size() > 1);
    if (!banners.empty()) ShowBanner(banners.front());
}

void CloudAdsBannerItemController::TurnPage(int way) {
    if (banners.empty()) return;
    currentIndex = (currentIndex + banners.size() + std::size_t(way)) % banners.size();
    const CloudAdsBanner& banner = banners[currentIndex];
    if (!banner.Id.empty()) StorageRegistry::Instance().GetAdsBannerStorage().RecordBannerClick(banner.Id);
    ShowBanner(banner);
}

static void Load(const Ref<ImageLoader>& loader, const std::string& address, const std::string& id, const char* role) {
    if (!loader) return;
    const std::string folder = std::string(DownloadFolders::BANNERS) + "/" + id + "/" + role;
    const bool isKept = !address.empty() && !id.empty();
    const std::string path = isKept ? CommonExtensions::GetCachePathForUrl(address, folder) : "";
    if (!path.empty()) LogInfo("Creat folder for file {}", (The<Files>().Folder() / path).string());
    loader->LoadFromUrl(address, path, GameConfig::BANNER_IMAGE_CACHE_IN_HOURS);
}

void CloudAdsBannerItemController::ShowBanner(const CloudAdsBanner& banner) {
    object->SetActive(true);
    if (content) content->text = Translate(banner.Content);
    Load(iconLoader, banner.IconUrl, banner.Id, "icon");
    Load(backgroundLoader, banner.BackgroundUrl, banner.Id, "bg");
}

void CloudAdsBannerItemController::OnClick() {
    if (banners.empty()) return;
    const CloudAdsBanner banner = banners[currentIndex];
    DebugLog::Log("On banner clicked: {}, {}", banner.AdsId, banner.GetGamePackageId());
    banner.OnClick();
    const bool staysInGame = openInGame || !onMatchedGameClicked.calls.empty();
    if (staysInGame && banner.IsCurrentGame()) {
        onMatchedGameClicked.Invoke();
        openInGame("FreePlay", banner.screenId);
    } else {
        The<Device>().OpenLink(banner.GameUrl);
    }
    AnalyticsEventHub::BannerEvents.OnBannerClicked(banner.AdsId);
}

// ---- for an update

void ForceUpdateCloudBannerItemController::ShowBanner(const CloudAdsBanner& banner) {
    if (!banner.NeedsUpdate()) return;
    CloudAdsBannerItemController::ShowBanner(banner);
    backupDataId->text = StorageRegistry::Instance().GetPlayerStorage().GetBackupDataId();
}

void ForceUpdateCloudBannerItemController::OnCopyBackupDataButtonClicked() {
    The<Device>().Copy(backupDataId->text);
    ToastManager::Instance().showToast(Translate("Copied to clipboard!"));
}

REGISTER(CloudAdsBannerItemController)
REGISTER(ForceUpdateCloudBannerItemController)

}
