#include "game/assets/asset_bundle_resource_loader.h"
#include "game/assets/file_downloader_client.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

AssetBundleResourceLoader::AssetBundleResourceLoader(std::string url, std::string assetName, bool ignoreCacheExpired,
                                                     bool loadFromServer, int numCachedHours)
    : url(std::move(url)), assetName(std::move(assetName)), ignoreCacheExpired(ignoreCacheExpired),
      loadFromServer(loadFromServer),
      numCachedHours(numCachedHours < 0 ? GameConfig::NUM_HOUR_EXPIRE_SONGDATA : numCachedHours) {}

bool AssetBundleResourceLoader::IsDownloaded() const {
    return ApplicationClient::Get<IFileDownloaderClient>().IsDownloaded(url, numCachedHours);
}

Routine AssetBundleResourceLoader::LoadRoutine(AssetBundleResourceLoader wanted, const Type* type) {
    const auto& [url, assetName, ignoreCacheExpired, loadFromServer, numCachedHours] = wanted;
    DebugLog::Log("START LOAD BUNDLE FROM URL: {}, {}", url, assetName);
    if (url.empty() || assetName.empty()) {
        co_yield AssetLoadFailed{};
        co_return;
    }
    auto& downloader = ApplicationClient::Get<IFileDownloaderClient>();
    Routine file = loadFromServer ? downloader.DownloadBundle(url, numCachedHours)
                                  : downloader.LoadCachedBundle(url, ignoreCacheExpired, numCachedHours);
    while (file.Step()) {
        AssetPtr found;
        if (const auto* success = file.As<DownloaderSuccess>()) {
            if (const Ref<Archive> archive = success->assetArchive) {
                DebugLog::Log("{} - {}", assetName, ListNames(*archive));
                found = FindByPartOfName(*archive, assetName, *type);
                if (found) DebugLog::Log("targetAssetName: {}", found->name);
                LoadMoreFromArchive(found, *archive);
                archive->Close(); // assets taken from it stay valid
            }
        } else if (file.As<HttpError>()) {
            DebugLog::Log("Couldn't load pack {} : {} from {}", assetName, url, loadFromServer ? "server" : "cache");
        } else {
            co_yield file.Value();
            continue;
        }
        if (found) co_yield AssetLoadResult{found};
        else co_yield AssetLoadFailed{};
    }
}

}
