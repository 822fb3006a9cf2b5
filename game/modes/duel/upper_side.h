#pragma once
#include "engine/ui/controls.h"
#include "game/core/singleton.h"

namespace turnsong {

// What the upper player of a duel reads. It is turned to him, but not while he plays with the keys: then he sits beside
// the lower one. Its parts lie on that side of its middle which is nearer to him.
class UpperSide : public TheOne<UpperSide> {
public:
    static bool IsTurned() { return !ins || ins->isTurned; }

protected:
    void Step() override;

private:
    void TurnRound();

    bool isTurned = true;

    FIELDS(UpperSide, Component)
};

}
