#pragma once
#include "engine/ui/controls.h"
#include "game/ui/loading/stuck_loading_detector.h"

namespace engine {
class Sound;
}

namespace turnsong {
using namespace engine;

// Covers the screen with icons that pop in one by one, and out again. A tap makes one of them disappear.
class SceneLoadingIcon : public Component {
public:
    static SceneLoadingIcon& Instance();

    // ---- set in the template
    Ref<Object> bg, content;
    std::vector<Ref<Image>> loadingImage;
    std::vector<std::shared_ptr<Picture>> loadingSprites;
    std::vector<std::shared_ptr<Sound>> soundFxIcons;
    EventList onShow, onHide, onBtnClick;
    float animTime = 0.2f;      // seconds from the first icon to the last
    float iconAnimTime = 0.05f; // seconds in which each icon pops in or out
    float scaleTo = 1;

    void StartLoading();
    void EndLoading();
    void OnClick();

protected:
    void Step() override;

private:
    Routine PopInRoutine();
    Routine EndRoutine();
    void PopOut(Image&);
    void PlaySound();
    void Switch(bool isShown);
    float TimeOfOne() const { return animTime / float(loadingImage.size()); }

    Routine running;
    StuckLoadingDetector watch;

    FIELDS(SceneLoadingIcon, Component, bg, content, loadingImage, loadingSprites, soundFxIcons, onShow, onHide,
           onBtnClick, animTime, iconAnimTime, scaleTo)
    OPERATIONS(OnClick)
};

}
