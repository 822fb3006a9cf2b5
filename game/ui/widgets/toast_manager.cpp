#include "game/ui/widgets/toast_manager.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"

namespace turnsong {

constexpr float rise = 50;         // canvas units
constexpr float riseTime = 2.5f;   // seconds
constexpr Vec2 textBorder{10, 10}; // canvas units by which the box is larger than its text

void ToastManager::showToast(const std::string& text, Callback<> onDone) {
    if (areNotesFalling) waiting.emplace_back(text, std::move(onDone));
    else ShowNow(text, std::move(onDone));
}

void ToastManager::Step() {
    if (areNotesFalling || waiting.empty() || toastPool.CountInUse() > 0) return;
    auto [text, onDone] = std::move(waiting.front());
    waiting.erase(waiting.begin());
    ShowNow(text, std::move(onDone));
}

void ToastManager::ShowNow(const std::string& text, Callback<> onDone) {
    if (!toastHolder) toastHolder = Instantiate("templates/Prefabs/ToastHolder", &The<Game>().root);
    Object* toast = toastPool.Get(true);
    if (!toast) {
        toast = Instantiate("templates/Toast", toastHolder.Get());
        toastPool.AddInUse(*toast);
    }
    toast->Need<Toast>().showToast(*this, text, std::move(onDone));
}

void ToastManager::backToCache(Object& toast) { toastPool.Release(toast); }

void Toast::showToast(ToastManager& manager, const std::string& shown, Callback<> onDone) {
    cache = &manager;
    doneAction = std::move(onDone);
    Label& label = object->NeedBelow<Label>();
    label.text = shown;
    RectArea& area = object->Need<RectArea>();
    const Vec2 text = label.PreferredSize();
    const float width = label.LocalBounds().Size().x;
    label.object->Need<RectArea>().SetSize({width, text.y});
    area.SetSize(Vec2{std::min(text.x, width), text.y} + textBorder);
    area.anchoredPosition = {0, startPosition};
    object->SetIndex(-1); // above the other notices
    The<Tweens>().Kill(object);
    MoveAnchored(area, {0, startPosition + rise}, riseTime).SetRealTime().SetId(object).OnDone(this, [this] {
        OnComplete();
    });
}

void Toast::OnComplete() {
    object->SetActive(false);
    cache->backToCache(*object);
    Callback<>(std::exchange(doneAction, nullptr))(); // cleared first, because the action may reuse this notice
}

REGISTER(Toast)
REGISTER(ToastManager)

}
