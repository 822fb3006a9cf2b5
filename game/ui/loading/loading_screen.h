#pragma once
#include "game/ui/loading/scene_loading.h"
#include "game/ui/loading/scene_loading_icon.h"

namespace turnsong {

// What covers the screen between two scenes, whichever of the overlays it is.
struct LoadingScreen {
    static bool IsShown() {
        const auto isSeen = [](const Ref<Object>& content) { return content && content->IsActive(); };
        return isSeen(SceneLoading::Instance().content) || isSeen(SceneLoadingIcon::Instance().content);
    }
    static void Show() { SceneLoading::Instance().StartLoading(); }
    static void Hide() {
        SceneLoading::Instance().EndLoading();
        SceneLoadingIcon::Instance().EndLoading();
    }
};

}
