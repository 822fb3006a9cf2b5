#pragma once
#include "engine/ui/controls.h"
#include "game/core/singleton.h"

namespace turnsong {

// Texts for the upper player of a duel. They are upside down, to face that player. When that player uses the keyboard
// they are upright, because both players then sit side by side. Each text keeps its height on the screen either way.
class UpperSide : public TheOne<UpperSide> {
public:
    std::vector<Ref<Object>> others; // turned like this object, for example the words of the count-down

    static bool IsTurned() { return !ins || ins->isTurned; }

protected:
    void Step() override;

private:
    void TurnRound();

    bool isTurned = true;

    FIELDS(UpperSide, Component, others)
};

}
