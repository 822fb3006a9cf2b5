#pragma once
#include "game/ui/loading/scene_loading.h"
#include "game/ui/loading/scene_loading_icon.h"

namespace turnsong {

// The overlay that covers the screen between two scenes. There are two kinds: SceneLoading, which Show uses, and
// SceneLoadingIcon. IsShown and Hide handle both.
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
