#include "game/assets/asset_bundle_center.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"
#include <algorithm>

namespace turnsong {

REGISTER(AssetBundleCenter)

void AssetBundleCenter::Wake() {
    Singleton::Wake();
    The<Scenes>().onLoaded.Add(this, [this](const std::string& scene) { OnSceneLoaded(scene); });
    The<Scenes>().onUnloaded.Add(this, [this](const std::string& scene) { OnSceneUnloaded(scene); });
}

Ref<Archive> AssetBundleCenter::FindOpen(const std::string& localPath) const {
    const auto found = std::ranges::find_if(assetBundleInfos, [&](const AssetBundleInfo& info) {
        return info.localPath == localPath && !info.bundle->IsGone();
    });
    return found == assetBundleInfos.end() ? nullptr : found->bundle.get();
}

Ref<Archive> AssetBundleCenter::Keep(AssetBundleInfo info) {
    if (!info.bundle) return nullptr;
    assetBundleInfos.push_back(std::move(info));
    return assetBundleInfos.back().bundle.get();
}

Ref<Archive> AssetBundleCenter::LoadLocalAssetBundle(const std::string& localPath, bool isManualRelease) {
    if (const Ref<Archive> open = FindOpen(localPath)) return open;
    const auto file = The<Files>().Find(localPath);
    return file ? Keep({localPath, Archive::Open(*file), isManualRelease, The<Scenes>().ActiveName()}) : nullptr;
}

Routine AssetBundleCenter::LoadLocalAssetBundleAsync(std::string localPath, bool isManualRelease,
                                                     Callback<Ref<Archive>> onLoaded) {
    Ref<Archive> archive = FindOpen(localPath);
    const auto file = The<Files>().Find(localPath);
    if (!archive && file) {
        const std::string scene = The<Scenes>().ActiveName();
        const std::string label =
            TextTranslator::Instance().GetCurrentLanguageTextByContentDefault("Loading song from cached");
        const int patience = The<Renderer>().Window() ? 0 : 5;
        ArchiveLoading loading(*file);
        while (!loading.IsDone(patience)) {
            SceneLoading::Instance().ShowCustomLoadingText(Format("{}...{}%", label, int(loading.Progress() * 100)));
            co_yield NextFrame();
        }
        archive = Keep({localPath, loading.Open(), isManualRelease, scene});
    }
    onLoaded(archive);
}

void AssetBundleCenter::Forget(const std::string& localPath) {
    std::erase_if(assetBundleInfos, [&](const AssetBundleInfo& info) { return info.localPath == localPath; });
}

void AssetBundleCenter::OnSceneLoaded(const std::string& scene) {
    LogInfo("SCENE LOADED: {}, Single", scene);
    for (AssetBundleInfo& info : assetBundleInfos)
        if (info.activatedScene == scene) info.isSceneLoaded = true;
}

void AssetBundleCenter::OnSceneUnloaded(const std::string& scene) {
    LogInfo("SCENE UNLOADED: {}", scene);
    std::erase_if(assetBundleInfos, [&](const AssetBundleInfo& info) {
        const bool isOver = info.activatedScene == scene && !info.isManualRelease && info.isSceneLoaded;
        if (isOver) info.bundle->Close();
        return info.bundle->IsGone();
    });
}

}
