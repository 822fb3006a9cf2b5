#include "game/screens/help/request_panel.h"
#include "engine/base/register.h"
#include "engine/scene/object.h"
#include "game/ui/loading/small_loading_ui.h"

namespace turnsong {

void RequestPanel::Open() {
    for (const auto& other : object->parent->children)
        if (other.get() != object && other->IsActive() && other->Get<RequestPanel>()) return;
    object->SetActive(true);
}

void RequestPanel::Wait(bool isNow) {
    if (std::exchange(isWaiting, isNow) == isNow) return;
    for (const Ref<Button>& button : buttons)
        if (button) button->isInteractable = !isNow;
    if (isNow) SmallLoadingUI::ShowLoading(false);
    else SmallLoadingUI::HideLoading(); // the loading sign isn't part of the scene, and would stay
}

REGISTER(RequestPanel)

}
