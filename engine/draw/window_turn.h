#pragma once
#include "engine/base/math.h"
#include <cstdint>

namespace engine {

class Renderer;

// On a desk the window turns instead of the device. Its desktop may hold it for a while, over the whole screen, beside others
// or while it is dragged, and go back later to the size that it had when it was turned. So it is followed with each frame.
class WindowTurn {
public:
    void Follow(Renderer&, bool isAcross);       // a window that the player made wide stays so
    Vec2 UprightSize() const { return upright; } // of a turned window; of others none

private:
    bool MayAsk(Vec2 size);
    void Ask(Renderer&, Vec2 size, bool isAcross);

    Vec2 upright, turned; // its size before, and since; the latter also of the last time
    Vec2 refusedSize;     // that its desktop kept
    int refusals = 0;
    std::uint64_t refusedAt = 0; // ms
};

}
