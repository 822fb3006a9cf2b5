#include "engine/device/ads.h"
#include <utility>

namespace engine {

void ScriptedAds::Show(AdKind kind, Callback<AdEnd> onEnd) {
    AdEnd end = AdEnd::NotShown;
    if (!script.empty()) {
        end = script.front();
        script.pop_front();
    }
    shown.push_back(kind);
    showing.push_back({end, std::move(onEnd)});
    if (kind == AdKind::Banner && end != AdEnd::NotShown && end != AdEnd::Failed) bannerHeight = BANNER_HEIGHT;
}

void ScriptedAds::Step() {
    if (showing.empty()) return;
    for (const Showing& one : std::exchange(showing, {})) one.onEnd(one.end);
}

}
