#pragma once
#include "engine/ui/rect_area.h"

namespace turnsong {
using namespace engine;

// A panel that has one position while it is shown, and another while it is hidden. It moves without an animation.
class Popup : public Component {
public:
    // set in the template
    Ref<RectArea> hidePos, showPos; // markers: the panel moves to their `anchoredPosition`
    Ref<Object> popup; // activated when the panel is shown; if null, the panel itself. Hiding never deactivates it.

    void showPopup();
    void hidePopup();
    void ReShow(); // hides the panel for a moment, so that players notice that it has changed
    bool isShow() const { return showing; }
    void MoveGuiElement(Vec2 place);

private:
    Routine ReShowRoutine();

    bool showing = false;

    FIELDS(Popup, Component, hidePos, showPos, popup)
    OPERATIONS(showPopup, hidePopup, ReShow)
};

}
