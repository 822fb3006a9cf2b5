#pragma once
#include "game/assets/asset_source.h"

namespace turnsong {

// Loads one asset from an archive on the content server, or from the copy of the archive on the device.
class AssetBundleResourceLoader {
public:
    // The copy on the device counts as fresh for numCachedHours; -1 stands for GameConfig::NUM_HOUR_EXPIRE_SONGDATA. If
    // loadFromServer is false, nothing is downloaded, and ignoreCacheExpired also accepts an expired copy.
    AssetBundleResourceLoader(std::string url, std::string assetName, bool ignoreCacheExpired, bool loadFromServer,
                              int numCachedHours = -1);

    bool IsDownloaded() const; // the archive is on the device, and fresh

    // Yields what it waits for, and at the end an AssetLoadResult or an AssetLoadFailed.
    template<class T> Routine Load() const { return LoadRoutine(*this, AssetTypeOf<T>()); }

private:
    static Routine LoadRoutine(AssetBundleResourceLoader, const Type* wanted);

    std::string url, assetName;
    bool ignoreCacheExpired, loadFromServer;
    int numCachedHours;
};

}
