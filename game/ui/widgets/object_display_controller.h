#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Switches a view between two states: either its own object and one list of objects are visible, or another list.
class ObjectDisplayController : public Component {
public:
    // set in the template
    std::vector<Ref<Object>> listObjectsEnable, listObjectsDisable; // the first is shown by Show, the second by Hide

    void Show() { Display(true); }
    void Hide() { Display(false); }

private:
    void Display(bool isShown);

    FIELDS(ObjectDisplayController, Component, listObjectsEnable, listObjectsDisable)
    OPERATIONS(Show, Hide)
};

}
