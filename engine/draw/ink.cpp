#include "engine/draw/ink.h"
#include <SDL.h>
#include <algorithm>
#include <numeric>

namespace engine {

constexpr int CELL = 32;            // pixels
constexpr float LEAST_SAVED = 0.1f; // share of the picture
constexpr int LARGEST_SIDE = 4096;  // pixels, of what boxes are packed into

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

    std::vector<Box> ink;
    float covered = 0;
    for (const Cells& cells : found) {
        const auto share = [](int cell, int side) { return std::min(1.0f, float(cell * CELL) / float(side)); };
        ink.push_back({{share(cells.left, surface.w), share(cells.top, surface.h)},
                       {share(cells.right, surface.w), share(cells.bottom, surface.h)}});
        covered += ink.back().Size().x * ink.back().Size().y;
    }
    return covered > 1 - LEAST_SAVED ? std::vector<Box>() : ink;
}

// ---- packing

namespace {

struct Packed {
    std::vector<SDL_Point> places;
    int width = 0, height = 0;
};

// Each is a row of cells at most, so they lie in rows, the longest first.
Packed PackInRows(std::span<const SDL_Rect> boxes, std::span<const std::size_t> byLength, int width) {
    Packed packed{std::vector<SDL_Point>(boxes.size()), width};
    std::vector<int> rows; // how far each is full
    for (const std::size_t i : byLength) {
        auto row = std::ranges::find_if(rows, [&](int full) { return full + boxes[i].w <= width; });
        if (row == rows.end()) row = rows.insert(row, 0);
        packed.places[i] = {*row, int(row - rows.begin()) * (CELL + 2)};
        *row += boxes[i].w;
    }
    packed.height = int(rows.size()) * (CELL + 2);
    return packed;
}

Packed PackTightly(std::span<const SDL_Rect> boxes) {
    std::vector<std::size_t> byLength(boxes.size());
    std::iota(byLength.begin(), byLength.end(), 0);
    std::ranges::stable_sort(byLength, std::greater(), [&](std::size_t i) { return boxes[i].w; });
    Packed best;
    for (int width = boxes[byLength[0]].w; width <= LARGEST_SIDE; width += CELL) {
        Packed packed = PackInRows(boxes, byLength, width);
        const bool isSmaller = !best.width || width * packed.height < best.width * best.height;
        if (packed.height <= LARGEST_SIDE && isSmaller) best = std::move(packed);
    }
    return best;
}

}

SDL_Surface* PackInk(const SDL_Surface& picture, std::span<const Box> ink, std::vector<Box>& places) {
    std::vector<SDL_Rect> boxes; // with the pixels around them
    for (const Box& box : ink) {
        const auto pixel = [](float share, int side) { return int(std::lround(share * float(side))); };
        const int x = pixel(box.min.x, picture.w), y = pixel(box.min.y, picture.h);
        boxes.push_back({x - 1, y - 1, pixel(box.max.x, picture.w) - x + 2, pixel(box.max.y, picture.h) - y + 2});
    }
    const Packed packed = PackTightly(boxes);
    if (!packed.width || packed.width * packed.height >= picture.w * picture.h) return nullptr;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, packed.width, packed.height, 32, picture.format->format);
    if (!surface) return nullptr;
    const auto row = [](const SDL_Surface& of, int y) {
        return reinterpret_cast<Uint32*>(static_cast<Uint8*>(of.pixels) + std::ptrdiff_t(y) * of.pitch);
    };
    const Vec2 size{float(packed.width), float(packed.height)};
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        const SDL_Rect& from = boxes[i];
        const auto [left, top] = packed.places[i];
        for (int y = 0; y < from.h; ++y) { // beyond the picture's sides they go on
            const Uint32* source = row(picture, std::clamp(from.y + y, 0, picture.h - 1));
            Uint32* target = row(*surface, top + y) + left;
            for (int x = 0; x < from.w; ++x) target[x] = source[std::clamp(from.x + x, 0, picture.w - 1)];
        }
        places.push_back({Vec2{float(left + 1), float(top + 1)} / size,
                          Vec2{float(left + from.w - 1), float(top + from.h - 1)} / size});
    }
    return surface;
}

}
