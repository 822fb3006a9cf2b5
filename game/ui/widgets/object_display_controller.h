#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Turns a view over between two states: its own object and one list are seen, or another list is.
class ObjectDisplayController : public Component {
public:
    // set in the scene
    std::vector<Ref<Object>> listObjectsEnable, listObjectsDisable; // in the shown state

    void Show() { Display(true); }
    void Hide() { Display(false); }

private:
    void Display(bool isShown);

    FIELDS(ObjectDisplayController, Component, listObjectsEnable, listObjectsDisable)
    OPERATIONS(Show, Hide)
};

}
