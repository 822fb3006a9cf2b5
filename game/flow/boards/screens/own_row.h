#pragma once
#include "engine/ui/list_view.h"

namespace turnsong {
using namespace engine;

// Shows a copy of the player's own row below a list while the row itself is scrolled out of view.
class OwnRow : public Component {
public:
    // set in the template
    Ref<ListView> scroller;
    Ref<Object> copy; // the list is shorter while the copy is visible

    void Follow(int index) { row = index; } // index of the player's row; -1 for none
    void OnScrollToMyPlayerIndex();

protected:
    void LateStep() override;

private:
    int row = -1;
    float otherOverhang = 0; // what the list's `overhang` becomes when the copy is next shown or hidden

    FIELDS(OwnRow, Component, scroller, copy)
    OPERATIONS(OnScrollToMyPlayerIndex)
};

}
