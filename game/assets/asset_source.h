#pragma once
#include "engine/scene/template.h"
#include "engine/store/archive.h"

namespace turnsong {
using namespace engine;

// What a load hands on at its end: one of these two.
struct AssetLoadResult {
    AssetPtr LoadedObject; // a template or a data asset

    // Itself, or the component of a template's object. None: it is something else.
    template<class T> T* As() const {
        if constexpr (std::is_base_of_v<Component, T>) {
            const auto found = std::dynamic_pointer_cast<Template>(LoadedObject);
            return found ? found->object->Get<T>() : nullptr;
        } else return dynamic_cast<T*>(LoadedObject.get());
    }
};
struct AssetLoadFailed {};

// Components lie on templates; everything else is an asset itself.
template<class T> const Type* AssetTypeOf() {
    if constexpr (std::is_base_of_v<Component, T>) return &TypeOf<Template>();
    else return &TypeOf<T>();
}

// A place where one asset may be found. The routine needs a single step.
class IAssetSource {
public:
    virtual ~IAssetSource() = default;
    virtual Routine Load(const Type* wanted) const = 0; // see AssetTypeOf
};

// Among what ships with the game
class ResourcesAssetSource : public IAssetSource {
public:
    explicit ResourcesAssetSource(std::string path) : path(std::move(path)) {}
    Routine Load(const Type* wanted) const override;

private:
    std::string path;
};

// In an archive that ships with the game
class PackedFileBundleSource : public IAssetSource {
public:
    static std::shared_ptr<PackedFileBundleSource> FromAssetPath(std::string relativePath, std::string assetName);
    Routine Load(const Type* wanted) const override;

private:
    std::string relativePath, assetName;
};

// In an asset pack of an app store. There is none, so this always fails.
class AssetDeliveryBundleSource : public IAssetSource {
public:
    AssetDeliveryBundleSource(std::string packName, std::string assetName)
        : packName(std::move(packName)), assetName(std::move(assetName)) {}
    static bool IsDownloaded(const std::string& packName, const std::string& assetName) { return false; }
    Routine Load(const Type* wanted) const override;

private:
    std::string packName, assetName;
};

// A component that needs more of its archive than it names. It takes that while the archive is open.
struct TakesFromArchive {
    virtual ~TakesFromArchive() = default;
    virtual void TakeFrom(Archive&) = 0;
};
void LetTake(const AssetPtr& found, Archive&); // all below a template

// The first asset whose name contains the given one, whatever the case of its letters. None if there is none.
AssetPtr FindByPartOfName(Archive&, const std::string& part, const Type& wanted);

}
