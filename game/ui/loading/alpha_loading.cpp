#include "game/ui/loading/alpha_loading.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

constexpr float fadeWhenTooLong = 0.5f; // seconds in which the overlay fades out after `maxTimeDestroy`

AlphaLoading& AlphaLoading::Instance() { return KeptFromTemplate(instance, "templates/AlphaLoadingCanvas"); }

void AlphaLoading::StartLoading(float seconds) {
    AlphaLoading& shown = Instance();
    shown.shownTime = 0;
    if (!shown.bg) return;
    shown.bg->color.a = 0;
    The<Tweens>().Kill(shown.bg.Get());
    FadeTo(*shown.bg, 1, seconds).SetRealTime();
}

void AlphaLoading::ShowCustomLoadingText(const std::string& text) {
    AlphaLoading& shown = Instance();
    shown.isCustomText = true;
    if (shown.loadingText) shown.loadingText->text = text;
}

void AlphaLoading::EndLoading(float seconds) {
    if (instance) std::exchange(instance, nullptr)->FadeOutAndDestroy(seconds);
}

void AlphaLoading::Step() {
    progress.Step();
    if (!isCustomText && loadingText) loadingText->text = progress.Text();
    shownTime += float(The<Clock>().unscaledDelta);
    if (shownTime > float(maxTimeDestroy) && instance == this) EndLoading(fadeWhenTooLong);
}

// Disappears immediately if the game is paused. Otherwise, fades out in real time, so that a pause can't leave it on
// the screen.
void AlphaLoading::FadeOutAndDestroy(float seconds) {
    progress.End();
    if (The<Clock>().scale == 0) return object->Destroy();
    for (const auto& part : object->children) part->SetActive(bg && part.get() == bg->object);
    if (bg) FadeTo(*bg, 0, seconds).SetRealTime();
    Delayed(this, seconds, [this] { object->Destroy(); }).SetRealTime();
}

REGISTER(AlphaLoading)

}
