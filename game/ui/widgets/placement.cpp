#include "game/ui/widgets/placement.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/ui/rect_area.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

void FitLeftPointToScreen::Start() {
    const Camera* camera = Camera::Main();
    const float reach = padding + std::abs(leftPoint->WorldPosition().x);
    if (!camera || reach <= 0) return;
    const Renderer& screen = The<Renderer>();
    const float shape = float(screen.Width()) / float(screen.Height());
    object->scale = object->scale * (camera->size * (TheLevel().IsPCMode() ? 1 / shape : shape) / reach);
}

void AutoSetSortingOrderLayer::Start() {
    if (auto* drawn = object->Get<Drawable>()) drawn->sortingOrder = sortingOrder;
}

void PlaceAcross::Follow() {
    if (std::exchange(isLandscape, The<Device>().isLandscape) == The<Device>().isLandscape) return;
    RectArea& area = object->Need<RectArea>();
    if (isLandscape) usualPosition = std::exchange(area.anchoredPosition, anchoredPosition);
    else area.anchoredPosition = usualPosition;
    area.Place(); // outside of a canvas, nothing else calls Place
}

void UIManager::CloseMenu() {
    menuAnim->SetTrigger("Close");
    gameUI->SetActive(true);
}

REGISTER(FitLeftPointToScreen)
REGISTER(AutoSetSortingOrderLayer)
REGISTER(PlayerProperty)
REGISTER(PlaceAcross)
REGISTER(UIManager)

}
