#include "game/ui/widgets/popup.h"
#include "engine/base/register.h"

namespace turnsong {

constexpr float pauseBeforeReShow = 0.2f; // seconds

void Popup::showPopup() {
    (popup ? popup.Get() : object)->SetActive(true);
    MoveGuiElement(showPos->anchoredPosition);
    showing = true;
}

void Popup::hidePopup() {
    MoveGuiElement(hidePos->anchoredPosition);
    showing = false;
}

void Popup::ReShow() { StartRoutine(ReShowRoutine()); }

Routine Popup::ReShowRoutine() {
    hidePopup();
    co_yield WaitSeconds(pauseBeforeReShow);
    showPopup();
}

void Popup::MoveGuiElement(Vec2 place) {
    object->Need<RectArea>().anchoredPosition = place;
    object->position.z = 0;
}

REGISTER(Popup)

}
