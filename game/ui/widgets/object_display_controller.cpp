#include "game/ui/widgets/object_display_controller.h"
#include "engine/base/register.h"

namespace turnsong {

void ObjectDisplayController::Display(bool isShown) {
    object->SetActive(isShown);
    for (const auto& one : listObjectsEnable) one->SetActive(isShown);
    for (const auto& one : listObjectsDisable) one->SetActive(!isShown);
}

REGISTER(ObjectDisplayController)

}
