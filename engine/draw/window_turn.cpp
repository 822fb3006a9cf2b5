#include "engine/draw/window_turn.h"
#include "engine/draw/renderer.h"
#include <SDL.h>
#include <utility>

namespace engine {

constexpr int MOST_TRIES = 2;  // attempts per window size; a refused one costs several frames
constexpr int NEXT_TRY = 1000; // ms after a refusal, in case the desktop was only busy

void WindowTurn::Follow(Renderer& renderer, bool isAcross) {
    if (std::exchange(wasAcross, isAcross) != isAcross) askedSize = {};
    const Vec2 size = renderer.WindowSize();
    const bool isWide = size.x > size.y;
    if (!isAcross && size == turned) isTurned = true; // the desktop has restored the landscape size
    const bool isWrong = isAcross ? !isWide : isWide && isTurned;
    if (isWrong && MayAsk(size) && !renderer.FillsScreen() && !renderer.IsDragged()) Ask(renderer, size, isAcross);
}

bool WindowTurn::MayAsk(Vec2 size) {
    if (size != askedSize) tries = 0, nextTry = 0;
    return tries < MOST_TRIES && SDL_GetTicks64() >= nextTry;
}

void WindowTurn::Ask(Renderer& renderer, Vec2 size, bool isAcross) {
    const Vec2 wanted = isAcross ? Vec2{size.y, size.x} : upright;
    renderer.Resize(int(wanted.x), int(wanted.y));
    askedSize = size;
    ++tries;
    if (renderer.WindowSize() == size) {
        nextTry = SDL_GetTicks64() + NEXT_TRY;
        return;
    }
    if (!isAcross) turned = size;
    else if (!isTurned) upright = size;
    isTurned = isAcross;
}

}
