#pragma once
#include "engine/store/archive.h"
#include "game/core/singleton.h"

namespace turnsong {

// Opens the archives that lie on the device, each once. Those that nobody else takes care of are closed with the scene
// in which they were opened.
class AssetBundleCenter : public Singleton<AssetBundleCenter> {
public:
    // Paths lie within the player's data folder. None: it is no archive, and the log tells why.
    Ref<Archive> LoadLocalAssetBundle(const std::string& localPath, bool isManualRelease);

    // Opens one beside the running game; the loading screen tells how far it is. Costs no frame for an open one.
    Routine LoadLocalAssetBundleAsync(std::string localPath, bool isManualRelease, Callback<Ref<Archive>> onLoaded);

    void Forget(const std::string& localPath); // another file has taken its name: it is opened anew

protected:
    void Wake() override;

private:
    struct AssetBundleInfo {
        std::string localPath;
        std::shared_ptr<Archive> bundle;
        bool isManualRelease;
        std::string activatedScene; // in which it was opened
        bool isSceneLoaded = false; // after that
    };
    Ref<Archive> FindOpen(const std::string& localPath) const;
    Ref<Archive> Keep(AssetBundleInfo);
    void OnSceneLoaded(const std::string& scene);
    void OnSceneUnloaded(const std::string& scene);

    std::vector<AssetBundleInfo> assetBundleInfos;

    FIELDS(AssetBundleCenter, Component)
};

}
