#pragma once
#include "engine/draw/scope.h"

namespace turnsong {
using namespace engine;

// Beside the rectangle of what singers say: a wide window shows their feet lower, and it stays below them.
class BelowSingers : public Component {
public:
    float gap = 8; // canvas units

    FIELDS(BelowSingers, Component, gap)

protected:
    void Enable() override;
    void Step() override;

private:
    float usualHeight = 0; // of its place
    bool isKnown = false;
};

}
