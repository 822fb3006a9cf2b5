#include "engine/draw/ink.h"
#include <SDL.h>
#include <algorithm>

namespace engine {

constexpr int CELL = 64;            // pixels
constexpr float LEAST_SAVED = 0.1f; // share of the picture

namespace {

struct Cells {
    int left, top, right, bottom;
};

// One pixel around them counts, too, since neighbours are mixed where a picture is scaled.
bool HasInk(const SDL_Surface& surface, const Cells& cells) {
    const int left = std::max(0, cells.left * CELL - 1), right = std::min(surface.w, cells.right * CELL + 1);
    for (int y = std::max(0, cells.top * CELL - 1); y < std::min(surface.h, cells.bottom * CELL + 1); ++y) {
        const auto* row = reinterpret_cast<const Uint32*>(static_cast<const Uint8*>(surface.pixels) +
                                                          std::ptrdiff_t(y) * surface.pitch);
        const auto isInk = [&](Uint32 pixel) { return (pixel & surface.format->Amask) != 0; };
        if (std::any_of(row + left, row + right, isInk)) return true;
    }
    return false;
}

}

std::vector<Box> FindInk(const SDL_Surface& surface) {
    const int across = (surface.w + CELL - 1) / CELL, down = (surface.h + CELL - 1) / CELL;
    std::vector<Cells> found;
    for (int y = 0; y < down; ++y)
        for (int x = 0; x < across; ++x) {
            if (!HasInk(surface, {x, y, x + 1, y + 1})) continue;
            const bool goesOn = !found.empty() && found.back().top == y && found.back().right == x;
            if (goesOn) ++found.back().right;
            else found.push_back({x, y, x + 1, y + 1});
        }

    std::vector<Cells> merged; // with the same ones above them
    for (const Cells& row : found) {
        const auto above = std::ranges::find_if(merged, [&](const Cells& one) {
            return one.left == row.left && one.right == row.right && one.bottom == row.top;
        });
        if (above == merged.end()) merged.push_back(row);
        else above->bottom = row.bottom;
    }

    std::vector<Box> ink;
    float covered = 0;
    for (const Cells& cells : merged) {
        const auto share = [](int cell, int side) { return std::min(1.0f, float(cell * CELL) / float(side)); };
        ink.push_back({{share(cells.left, surface.w), share(cells.top, surface.h)},
                       {share(cells.right, surface.w), share(cells.bottom, surface.h)}});
        covered += ink.back().Size().x * ink.back().Size().y;
    }
    return covered > 1 - LEAST_SAVED ? std::vector<Box>() : ink;
}

}
