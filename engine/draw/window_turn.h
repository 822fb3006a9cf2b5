#pragma once
#include "engine/base/math.h"
#include <cstdint>

namespace engine {

class Renderer;

// On a desk the window turns instead of the device. Its desktop may hold it for a while, over the whole screen, beside others
// or while it is dragged, and go back later to the size that it had when it was turned. So it is followed with each frame.
// Some desktops go back with each click: they have their way, or nothing could be clicked.
class WindowTurn {
public:
    void Follow(Renderer&, bool isAcross);                           // a window that the player made wide stays so
    Vec2 UprightSize() const { return isTurned ? upright : Vec2(); } // of a turned window; of others none

private:
    bool MayAsk(Vec2 size);
    void Ask(Renderer&, Vec2 size, bool isAcross);

    bool isTurned = false; // and not yet turned back
    Vec2 upright, turned;  // its size before it was turned, and when it was turned back; also of the last time
    bool wasAcross = false;
    Vec2 askedSize; // that it had when its desktop was asked for another
    int tries = 0;
    std::uint64_t nextTry = 0; // ms
};

}
