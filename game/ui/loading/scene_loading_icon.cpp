#include "game/ui/loading/scene_loading_icon.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/core/debug_log.h"
#include "game/core/random_util.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

SceneLoadingIcon& SceneLoadingIcon::Instance() {
    static Ref<SceneLoadingIcon> instance;
    return KeptFromTemplate(instance, "templates/SceneLoadingCanvasIcon");
}

void SceneLoadingIcon::Switch(bool isShown) {
    for (const auto& part : {bg, content})
        if (part) part->SetActive(isShown);
}

void SceneLoadingIcon::Step() {
    if (content && content->IsActive()) watch.Step();
}

void SceneLoadingIcon::StartLoading() {
    running.Stop();
    watch.Begin();
    for (const auto& icon : loadingImage) icon->object->SetActive(false);
    Switch(true);
    onShow.Invoke();
    if (!onShow.calls.empty()) DebugLog::Log("On show sceneloadingIcon");
    running = StartRoutine(PopInRoutine());
}

Routine SceneLoadingIcon::PopInRoutine() {
    RandomUtil::Shuffle(loadingImage);
    for (std::size_t i = 0; i < loadingImage.size(); ++i) {
        Image& icon = *loadingImage[i];
        if (!loadingSprites.empty()) icon.picture = RandomUtil::PickRandom(loadingSprites);
        icon.object->rotation.z = float(The<Random>().Range(0, 360));
        icon.object->SetActive(true);
        icon.object->SetIndex(-1);
        icon.object->scale = {0, 0, 0};
        ScaleTo(*icon.object, {scaleTo, scaleTo, scaleTo}, iconAnimTime).SetEase(Ease::OutBack).SetRealTime();
        PlaySound();
        co_yield WaitRealSeconds(TimeOfOne());
    }
}

void SceneLoadingIcon::EndLoading() {
    running.Stop();
    running = StartRoutine(EndRoutine());
}

Routine SceneLoadingIcon::EndRoutine() {
    onHide.Invoke();
    if (!onHide.calls.empty()) DebugLog::Log("On hide sceneloadingIcon");
    for (std::size_t i = 0; i < loadingImage.size() && bg && bg->IsActive(); ++i) {
        if (loadingImage[i]->object->scale == Vec3()) continue;
        PopOut(*loadingImage[i]);
        co_yield WaitRealSeconds(TimeOfOne());
    }
    Switch(false);
}

void SceneLoadingIcon::OnClick() {
    onBtnClick.Invoke();
    RandomUtil::Shuffle(loadingImage);
    for (const auto& icon : loadingImage)
        if (icon->object->IsActive()) return PopOut(*icon);
}

void SceneLoadingIcon::PopOut(Image& icon) {
    ScaleTo(*icon.object, {}, iconAnimTime).SetEase(Ease::InBack).SetRealTime();
    PlaySound();
}

void SceneLoadingIcon::PlaySound() {
    if (!soundFxIcons.empty()) AudioManager2::Instance().PlaySFX(RandomUtil::PickRandom(soundFxIcons));
}

REGISTER(SceneLoadingIcon)

}
