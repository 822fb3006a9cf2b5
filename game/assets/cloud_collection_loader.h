#pragma once
#include "game/assets/asset_bundle_resource_loader.h"
#include "game/assets/asset_source_chain.h"
#include "game/assets/cloud_asset.h"

namespace turnsong {

// Loads collections of note skins, health bars and the like from the content server. The caller runs the routine. If
// the URL is empty, the routine does nothing, and neither callback is called.
class CloudCollectionLoader {
public:
    template<class T> // loads the copy on the device, however old
    static Routine Load(std::string assetName, std::string url, Callback<const AssetLoadResult&> onSuccess,
                        Callback<> onFailed) {
        return Run<T>({url, assetName, true, false}, url, std::move(onSuccess), std::move(onFailed));
    }
    template<class T> // downloads the collection, unless the copy on the device is still fresh
    static Routine Download(std::string assetName, std::string url, Callback<const AssetLoadResult&> onSuccess,
                            Callback<> onFailed) {
        return Run<T>({url, assetName, false, true}, url, std::move(onSuccess), std::move(onFailed));
    }
    static void DeleteDownloadedFile(const ICloudAsset&);

private:
    template<class T> static Routine Run(AssetBundleResourceLoader loader, const std::string& url,
                                         Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed) {
        if (url.empty()) return {};
        return AssetSourceChain::ReportResult(loader.Load<T>(), std::move(onSuccess), std::move(onFailed));
    }
};

}
