#include "game/assets/asset_source.h"
#include "engine/base/log.h"
#include "game/core/debug_log.h"
#include <algorithm>

namespace turnsong {

namespace {

// Not a member, and takes its argument by value, because the asset source may be destroyed before the routine runs.
Routine YieldResult(AssetPtr found) {
    if (found) co_yield AssetLoadResult{std::move(found)};
    else co_yield AssetLoadFailed{};
}

}

void LoadMoreFromArchive(const AssetPtr& found, Archive& archive) {
    const auto made = std::dynamic_pointer_cast<Template>(found);
    if (!made) return;
    for (LoadsFromArchive* one : made->object->GetAllBelow<LoadsFromArchive>(true)) one->LoadMore(archive);
}

AssetPtr FindByPartOfName(Archive& archive, const std::string& part, const Type& wanted) {
    const auto& names = archive.Names();
    const auto found = std::ranges::find_if(
        names, [part = ToLower(part)](const std::string& name) { return ToLower(name).find(part) != name.npos; });
    return found == names.end() ? nullptr : archive.Find(found->substr(0, found->rfind('.')), wanted);
}

std::string ListNames(const Archive& archive) {
    std::string list;
    for (const std::string& name : archive.Names()) list += (list.empty() ? "" : ", ") + name;
    return list;
}

Routine ResourcesAssetSource::Load(const Type* wanted) const {
    DebugLog::Log("START LOAD OBJECT FROM RESOUCE: {}", path);
    AssetPtr found = The<Resources>().Find(path, *wanted);
    if (!found) LogError("Couldn't not load object from {}", path);
    return YieldResult(std::move(found));
}

std::shared_ptr<PackedFileBundleSource> PackedFileBundleSource::FromAssetPath(std::string relativePath,
                                                                              std::string assetName) {
    auto source = std::make_shared<PackedFileBundleSource>();
    source->relativePath = std::move(relativePath);
    source->assetName = std::move(assetName);
    return source;
}

Routine PackedFileBundleSource::Load(const Type* wanted) const {
    if (relativePath.empty()) return YieldResult(nullptr);
    DebugLog::Log("START LOAD OBJECT FROM STREAMING ASSET: {}", relativePath);
    const auto file = The<Resources>().FindFile(relativePath);
    const auto archive = file ? Archive::Open(*file) : nullptr;
    if (!archive) return YieldResult(nullptr);
    LogInfo("{}", ListNames(*archive));
    const AssetPtr found = FindByPartOfName(*archive, assetName, *wanted);
    if (found) LogInfo("{}", found->name);
    LoadMoreFromArchive(found, *archive);
    return YieldResult(found);
}

Routine AssetDeliveryBundleSource::Load(const Type*) const {
    DebugLog::Log("START LOAD BUNDLE FROM STORE: {}, {}", assetName, packName);
    return YieldResult(nullptr);
}

}
