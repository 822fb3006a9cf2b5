#pragma once
#include "engine/scene/template.h"
#include "engine/store/archive.h"

namespace turnsong {
using namespace engine;

// At its end, a routine that loads an asset yields one of these two.
struct AssetLoadResult {
    AssetPtr LoadedObject; // a template or a data asset

    // Returns the asset itself, or the component T of a template's object. Null if the asset is something else.
    template<class T> T* As() const {
        if constexpr (std::is_base_of_v<Component, T>) {
            const auto found = std::dynamic_pointer_cast<Template>(LoadedObject);
            return found ? found->object->Get<T>() : nullptr;
        } else return dynamic_cast<T*>(LoadedObject.get());
    }
};
struct AssetLoadFailed {};

// The type of asset to load for a T: a template if T is a component, or else T itself.
template<class T> const Type* AssetTypeOf() {
    if constexpr (std::is_base_of_v<Component, T>) return &TypeOf<Template>();
    else return &TypeOf<T>();
}

// A place where an asset may be found. The routine of Load yields its result in its first step.
class IAssetSource {
public:
    virtual ~IAssetSource() = default;
    virtual Routine Load(const Type* wanted) const = 0; // see AssetTypeOf
};

// Loads an asset that ships with the game.
class ResourcesAssetSource : public IAssetSource {
public:
    explicit ResourcesAssetSource(std::string path) : path(std::move(path)) {}
    Routine Load(const Type* wanted) const override;

private:
    std::string path;
};

// Loads an asset from an archive that ships with the game.
class PackedFileBundleSource : public IAssetSource {
public:
    static std::shared_ptr<PackedFileBundleSource> FromAssetPath(std::string relativePath, std::string assetName);
    Routine Load(const Type* wanted) const override;

private:
    std::string relativePath, assetName;
};

// Stands for an asset pack of an app store. There are none, so this always fails.
class AssetDeliveryBundleSource : public IAssetSource {
public:
    AssetDeliveryBundleSource(std::string packName, std::string assetName)
        : packName(std::move(packName)), assetName(std::move(assetName)) {}
    static bool IsDownloaded(const std::string& packName, const std::string& assetName) { return false; }
    Routine Load(const Type* wanted) const override;

private:
    std::string packName, assetName;
};

// A component that needs more assets from its archive than its fields name. It loads them while the archive is open.
struct LoadsFromArchive {
    virtual ~LoadsFromArchive() = default;
    virtual void LoadMore(Archive&) = 0;
};
void LoadMoreFromArchive(const AssetPtr& found, Archive&); // calls LoadMore on all such components of a template

// Returns the first asset whose name contains `part`, ignoring case. Null if there is none.
AssetPtr FindByPartOfName(Archive&, const std::string& part, const Type& wanted);

std::string ListNames(const Archive&); // for the log

}
