#pragma once
#include "engine/ui/list_view.h"

namespace turnsong {
using namespace engine;

// Beside a list: keeps a copy of the player's own row below it, while the row itself is out of sight.
class OwnRow : public Component {
public:
    // set in the template
    Ref<ListView> scroller;
    Ref<Object> copy; // the list is shorter while it is there

    void Follow(int index) { row = index; } // -1: he has none
    void OnScrollToMyPlayerIndex();

protected:
    void LateStep() override;

private:
    int row = -1;
    float otherOverhang = 0; // of the list: while the copy is there, or without it

    FIELDS(OwnRow, Component, scroller, copy)
    OPERATIONS(OnScrollToMyPlayerIndex)
};

}
