#pragma once
#include "engine/store/archive.h"
#include "game/core/singleton.h"

namespace turnsong {

// Opens archives in the player's data folder, and shares those that are open. With isManualRelease the caller closes
// the archive. Otherwise it belongs to the scene that is active when it is opened. An archive that is opened while this
// scene is loading is closed when the scene is unloaded. If it is opened later, it stays open until the scene has been
// loaded and unloaded once more.
class AssetBundleCenter : public Singleton<AssetBundleCenter> {
public:
    // Paths are relative to the player's data folder. Returns null, and logs why, if the file isn't an archive.
    Ref<Archive> LoadLocalAssetBundle(const std::string& localPath, bool isManualRelease);

    // Opens an archive in the background, while the loading screen shows the progress. If the archive is open already,
    // the routine ends in its first step.
    Routine LoadLocalAssetBundleAsync(std::string localPath, bool isManualRelease, Callback<Ref<Archive>> onLoaded);

    void Forget(const std::string& localPath); // call this after replacing a file, so that the new one is opened

protected:
    void Wake() override;

private:
    struct AssetBundleInfo {
        std::string localPath;
        std::shared_ptr<Archive> bundle;
        bool isManualRelease;
        std::string activatedScene; // the scene in which it was opened
        bool isSceneLoaded = false; // true once that scene has finished loading
    };
    Ref<Archive> FindOpen(const std::string& localPath) const;
    Ref<Archive> Keep(AssetBundleInfo);
    void OnSceneLoaded(const std::string& scene);
    void OnSceneUnloaded(const std::string& scene);

    std::vector<AssetBundleInfo> assetBundleInfos;

    FIELDS(AssetBundleCenter, Component)
};

}
