#pragma once
#include "engine/base/signal.h"
#include "game/assets/asset_source.h"

namespace turnsong {

// Asks one source after the other until one has the asset. Made for one load:
//
//     Routine load = AssetSourceChain::Create(*this).Add(std::make_shared<ResourcesAssetSource>("chars/" + id)).LoadObject();
class AssetSourceChain {
public:
    static AssetSourceChain Create(Component& host) { return AssetSourceChain(host); }
    AssetSourceChain& Add(std::shared_ptr<IAssetSource>);

    // For who steps it, and looks at what it hands on
    template<class T> Routine Load() const { return Ask(sources, AssetTypeOf<T>()); }
    Routine LoadObject() const { return Load<Template>(); }

    // For others; it runs on the host
    template<class T> void Load(Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed) const {
        host->StartRoutine(Tell(Load<T>(), std::move(onSuccess), std::move(onFailed)));
    }
    void LoadObject(Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed) const {
        Load<Template>(std::move(onSuccess), std::move(onFailed));
    }

    // Steps a load, and tells its outcome.
    static Routine Tell(Routine load, Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed);

private:
    using Sources = std::vector<std::shared_ptr<IAssetSource>>;
    explicit AssetSourceChain(Component& host) : host(&host) {}
    static Routine Ask(Sources, const Type* wanted);

    Ref<Component> host;
    Sources sources;
};

}
