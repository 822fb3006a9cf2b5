#include "game/screens/help/asking_panel.h"
#include "engine/base/register.h"
#include "game/ui/loading/small_loading_ui.h"

namespace turnsong {

void AskingPanel::Wait(bool isNow) {
    if (std::exchange(isWaiting, isNow) == isNow) return;
    for (const Ref<Button>& button : buttons)
        if (button) button->isInteractable = !isNow;
    if (isNow) SmallLoadingUI::ShowLoading(false);
    else SmallLoadingUI::HideLoading(); // the sign outlives screens
}

REGISTER(AskingPanel)

}
