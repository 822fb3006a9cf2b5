#include "game/ui/loading/small_loading_ui.h"
#include "engine/base/register.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

SmallLoadingUI& SmallLoadingUI::Instance() {
    static Ref<SmallLoadingUI> instance;
    return KeptFromTemplate(instance, "templates/SmallLoadingCanvas");
}

void SmallLoadingUI::ShowLoading(bool hasBackground) {
    SmallLoadingUI& sign = Instance();
    sign.object->SetActive(true);
    if (sign.bg) sign.bg->SetActive(hasBackground);
}

void SmallLoadingUI::HideLoading() { Instance().object->SetActive(false); }

REGISTER(SmallLoadingUI)

}
