#include "engine/draw/window_turn.h"
#include "engine/draw/renderer.h"
#include <SDL.h>

namespace engine {

constexpr int MOST_REFUSALS = 2; // of a size; each takes as long as several frames
constexpr int NEXT_TRY = 1000;   // ms; a busy desktop can be slow once

void WindowTurn::Follow(Renderer& renderer, bool isAcross) {
    const Vec2 size = renderer.WindowSize();
    const bool isWide = size.x > size.y;
    if (!isWide && !isAcross) upright = {};
    if (upright == Vec2() && size == turned) upright = {size.y, size.x}; // its desktop went back to it
    const bool isPlayersChoice = isWide && upright == Vec2();
    if (isWide == isAcross || isPlayersChoice) refusals = 0;
    else if (MayAsk(size) && !renderer.FillsScreen() && !renderer.IsDragged()) Ask(renderer, size, isAcross);
}

bool WindowTurn::MayAsk(Vec2 size) {
    if (size != refusedSize) refusals = 0;
    return refusals == 0 || (refusals < MOST_REFUSALS && SDL_GetTicks64() >= refusedAt + NEXT_TRY);
}

void WindowTurn::Ask(Renderer& renderer, Vec2 size, bool isAcross) {
    if (upright == Vec2()) upright = size, turned = {size.y, size.x};
    const Vec2 wanted = isAcross ? Vec2{size.y, size.x} : upright;
    renderer.Resize(int(wanted.x), int(wanted.y));
    if (renderer.WindowSize() == size) {
        refusedSize = size;
        refusedAt = SDL_GetTicks64();
        ++refusals;
    } else if (!isAcross) {
        upright = {};
    }
}

}
