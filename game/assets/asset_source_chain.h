#pragma once
#include "engine/base/signal.h"
#include "game/assets/asset_source.h"
#include "game/core/debug_log.h"

namespace turnsong {

// Tries one source after the other until one has the asset. Create a new chain for each load:
//
//     auto source = std::make_shared<ResourcesAssetSource>("chars/" + id);
//     Routine load = AssetSourceChain::Create(*this).Add(source).LoadObject();
class AssetSourceChain {
public:
    static AssetSourceChain Create(Component& host) { return AssetSourceChain(host); }
    AssetSourceChain& Add(std::shared_ptr<IAssetSource>);

    // For callers that step the load themselves and read what it yields
    template<class T> Routine Load() const { return LoadFromFirst(sources, AssetTypeOf<T>()); }
    Routine LoadObject() const { return Load<Template>(); }

    // For callers that prefer callbacks; the load runs on the host
    template<class T> void Load(Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed) const {
        DebugLog::Log("START LOAD OBJECT: {}", sources.size());
        host->StartRoutine(ReportResult(Load<T>(), std::move(onSuccess), std::move(onFailed)));
    }
    void LoadObject(Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed) const {
        Load<Template>(std::move(onSuccess), std::move(onFailed));
    }

    // Steps a load, and calls back with its result.
    static Routine ReportResult(Routine load, Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed);

private:
    using Sources = std::vector<std::shared_ptr<IAssetSource>>;
    explicit AssetSourceChain(Component& host) : host(&host) {}
    static Routine LoadFromFirst(Sources, const Type* wanted);

    Ref<Component> host;
    Sources sources;
};

}
