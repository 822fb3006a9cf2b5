#include "game/ui/widgets/tab_controller.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"

namespace turnsong {

void TabHeader::Start() { tabController = object->GetAbove<TabController>(); }

void TabHeader::setActive(bool isOn) {
    if (tabController && isOn && !active) tabController->DisableAllTab();
    active = isOn;
    for (const Ref<Object>& shown : listObjActive) shown->SetActive(active);
    if (objInActive) objInActive->SetActive(!active);
    if (text) text->color = active ? GameConfig::mainColor : Color();
}

void TabController::Init() {
    const auto found = object->GetAllBelow<TabHeader>(true);
    tabHeaders.assign(found.begin(), found.end());
}

void TabController::DisableAllTab() {
    for (const Ref<TabHeader>& header : tabHeaders) header->setActive(false);
}

REGISTER(TabHeader)
REGISTER(TabController)

}
