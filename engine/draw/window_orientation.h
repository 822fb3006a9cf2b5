#pragma once
#include "engine/base/math.h"
#include <cstdint>

namespace engine {

class Renderer;

// On a computer, the window changes between portrait and landscape instead of the device. The desktop may refuse that
// for a while, if the window is maximised, tiled or dragged, and may later restore a size from before a change. So the
// window is checked each frame. Some desktops restore the old size with every click. The window is then left alone,
// because otherwise nothing could be clicked.
class WindowOrientation {
public:
    void Follow(Renderer&, bool isLandscape); // a window that the player made wide stays wide
    // The window's size before it was changed to landscape; (0, 0) if it wasn't.
    Vec2 PortraitSize() const { return isTurned ? portrait : Vec2(); }

private:
    bool MayAsk(Vec2 size);
    void Ask(Renderer&, Vec2 size, bool isLandscape);

    bool isTurned = false; // true if this class changed the window to landscape, and not back yet
    Vec2 portrait, turned; // window sizes before the last change to landscape, and before the last change back
    bool wasLandscape = false;
    Vec2 askedSize;            // the window's size at the last attempt to change it
    int tries = 0;             // attempts at that size
    std::uint64_t nextTry = 0; // SDL_GetTicks64() from which on another attempt is allowed
};

}
