#pragma once
#include "engine/ui/list_view.h"

namespace turnsong {
using namespace engine;

// Belongs to a list. Shows a copy of the player's own row below it while the row itself is scrolled out of view.
class OwnRow : public Component {
public:
    // set in the template
    Ref<ListView> scroller;
    Ref<Object> copy; // the list is shorter while it is there

    void Follow(int index) { row = index; } // index of the player's row; -1 for none
    void OnScrollToMyPlayerIndex();

protected:
    void LateStep() override;

private:
    int row = -1;
    float otherOverhang = 0; // value of the list's `overhang` for the other state: with the copy, or without

    FIELDS(OwnRow, Component, scroller, copy)
    OPERATIONS(OnScrollToMyPlayerIndex)
};

}
