#pragma once
#include "game/assets/asset_source.h"

namespace turnsong {

// Takes one asset from an archive of the content server, which is fetched first, or lies on the device already.
class AssetBundleResourceLoader {
public:
    // A file is fresh for so many hours, -1: the usual ones. Without the server an expired one may do as well.
    AssetBundleResourceLoader(std::string url, std::string assetName, bool ignoreCacheExpired, bool loadFromServer,
                              int numCachedHours = -1);

    bool IsDownloaded() const; // it is on the device, and fresh

    // Hands on what it waits for, and at the end an AssetLoadResult or an AssetLoadFailed.
    template<class T> Routine Load() const { return LoadRoutine(*this, AssetTypeOf<T>()); }

private:
    static Routine LoadRoutine(AssetBundleResourceLoader, const Type* wanted);

    std::string url, assetName;
    bool ignoreCacheExpired, loadFromServer;
    int numCachedHours;
};

}
