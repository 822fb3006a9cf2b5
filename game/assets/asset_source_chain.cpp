#include "game/assets/asset_source_chain.h"
#include "engine/base/log.h"

namespace turnsong {

AssetSourceChain& AssetSourceChain::Add(std::shared_ptr<IAssetSource> source) {
    sources.push_back(std::move(source));
    return *this;
}

Routine AssetSourceChain::LoadFromFirst(Sources sources, const Type* wanted) {
    for (const auto& source : sources)
        for (Routine load = source->Load(wanted); load.Step();) {
            if (!load.As<AssetLoadResult>()) continue;
            co_yield load.Value();
            co_return;
        }
    LogError("LOAD OBJECT FAILED");
    co_yield AssetLoadFailed{};
}

Routine AssetSourceChain::ReportResult(Routine load, Callback<const AssetLoadResult&> onSuccess, Callback<> onFailed) {
    while (load.Step()) {
        if (const auto* result = load.As<AssetLoadResult>()) onSuccess(*result);
        if (load.As<AssetLoadFailed>()) onFailed();
        co_yield load.Value();
    }
}

}
