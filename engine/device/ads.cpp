#include "engine/device/ads.h"

namespace engine {

void ScriptedAds::Load(AdKind kind, const std::string& unitId, Callback<bool> onLoaded) {
    loadedUnitIds.push_back(unitId);
    onLoaded(IsReady(kind));
}

void ScriptedAds::Show(AdKind kind, Callback<AdEvent> onEvent) {
    shown.push_back(kind);
    (kind == AdKind::Banner ? onBannerEvent : this->onEvent) = std::move(onEvent);
}

}
