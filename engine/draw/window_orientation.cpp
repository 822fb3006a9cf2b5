#include "engine/draw/window_orientation.h"
#include "engine/draw/renderer.h"
#include <SDL.h>
#include <utility>

namespace engine {

constexpr int MAX_TRIES = 2;   // attempts per window size; a refused one costs several frames
constexpr int NEXT_TRY = 1000; // ms after a refusal, in case the desktop was only busy

void WindowOrientation::Follow(Renderer& renderer, bool isLandscape) {
    if (std::exchange(wasLandscape, isLandscape) != isLandscape) askedSize = {};
    const Vec2 size = renderer.WindowSize();
    const bool isWide = size.x > size.y;
    if (!isLandscape && size == turned) isTurned = true; // the desktop has restored the landscape size
    const bool isWrong = isLandscape ? !isWide : isWide && isTurned;
    if (isWrong && MayAsk(size) && !renderer.FillsScreen() && !renderer.IsDragged()) Ask(renderer, size, isLandscape);
}

bool WindowOrientation::MayAsk(Vec2 size) {
    if (size != askedSize) tries = 0, nextTry = 0;
    return tries < MAX_TRIES && SDL_GetTicks64() >= nextTry;
}

void WindowOrientation::Ask(Renderer& renderer, Vec2 size, bool isLandscape) {
    const Vec2 wanted = isLandscape ? Vec2{size.y, size.x} : portrait;
    renderer.Resize(int(wanted.x), int(wanted.y));
    askedSize = size;
    ++tries;
    if (renderer.WindowSize() == size) {
        nextTry = SDL_GetTicks64() + NEXT_TRY;
        return;
    }
    if (!isLandscape) turned = size;
    else if (!isTurned) portrait = size;
    isTurned = isLandscape;
}

}
