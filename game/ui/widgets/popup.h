#pragma once
#include "engine/ui/rect_area.h"

namespace turnsong {
using namespace engine;

// A panel that is shown by being put in one place and hidden by being put in another, without any motion.
class Popup : public Component {
public:
    // set in the scene
    Ref<RectArea> hidePos, showPos; // markers for the panel's own `anchoredPosition`
    Ref<Object> popup; // activated and deactivated with the panel; the panel itself (or null) is only activated

    void showPopup();
    void hidePopup();
    void ReShow(); // hides it for a moment, so that a change is noticed
    bool isShow() const { return showing; }
    void MoveGuiElement(Vec2 place);

private:
    Routine ReShowRoutine();

    bool showing = false;

    FIELDS(Popup, Component, hidePos, showPos, popup)
    OPERATIONS(showPopup, hidePopup, ReShow)
};

}
