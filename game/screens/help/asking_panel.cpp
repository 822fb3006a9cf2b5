#include "game/screens/help/asking_panel.h"
#include "engine/base/register.h"
#include "engine/scene/object.h"
#include "game/ui/loading/small_loading_ui.h"

namespace turnsong {

void AskingPanel::Open() {
    for (const auto& other : object->parent->children)
        if (other.get() != object && other->IsActive() && other->Get<AskingPanel>()) return;
    object->SetActive(true);
}

void AskingPanel::Wait(bool isNow) {
    if (std::exchange(isWaiting, isNow) == isNow) return;
    for (const Ref<Button>& button : buttons)
        if (button) button->isInteractable = !isNow;
    if (isNow) SmallLoadingUI::ShowLoading(false);
    else SmallLoadingUI::HideLoading(); // the loading sign isn't part of the scene, and would stay
}

REGISTER(AskingPanel)

}
