#include "engine/draw/ink.h"
#include "engine/draw/pixel_rows.h"
#include <algorithm>
#include <cmath>

namespace engine {

constexpr float MIN_SAVED = 0.1f;     // a picture is packed only if that saves this share of its memory
constexpr int LINE_HEIGHT = CELL + 2; // pixels: a cell with its border

namespace {

enum class Kind { Clear, Plain, Drawn };

// Looks at the pixels around the cell, too, because scaling a picture mixes neighbouring pixels.
Kind KindOf(const SDL_Surface& picture, int column, int row) {
    const int left = std::max(0, column * CELL - 1), right = std::min(picture.w, (column + 1) * CELL + 1);
    const int top = std::max(0, row * CELL - 1), bottom = std::min(picture.h, (row + 1) * CELL + 1);
    bool hasInk = false, isPlain = true;
    for (int y = top; y < bottom && (!hasInk || isPlain); ++y) {
        const Row pixels = RowOf(picture, y).subspan(std::size_t(left), std::size_t(right - left));
        const auto isInk = [&](Pixel pixel) { return (pixel & picture.format->Amask) != 0; };
        hasInk = hasInk || std::ranges::any_of(pixels, isInk);
        isPlain = isPlain && std::ranges::count(pixels, pixels[0]) == std::ssize(pixels);
    }
    if (!hasInk) return Kind::Clear;
    return isPlain ? Kind::Plain : Kind::Drawn;
}

std::vector<InkRun> FindRuns(const SDL_Surface& picture) {
    std::vector<InkRun> runs;
    for (int row = 0; row * CELL < picture.h; ++row)
        for (int column = 0; column * CELL < picture.w; ++column) {
            const Kind kind = KindOf(picture, column, row);
            if (kind == Kind::Clear) continue;
            const bool isPlain = kind == Kind::Plain;
            const bool goesOn = !runs.empty() && runs.back().top == row && runs.back().right == column &&
                                runs.back().isPlain == isPlain;
            if (goesOn) ++runs.back().right;
            else runs.push_back({.top = row, .left = column, .right = column + 1, .isPlain = isPlain});
        }
    return runs;
}

int LengthOf(const InkRun& run) { return run.isPlain ? 1 : (run.right - run.left) * CELL + 2; }

struct Laid {
    std::vector<InkRun> runs;
    int width = 0, height = 0;
};

// Arranges runs in lines, like words. A run is cut where a line ends.
Laid LayInLines(std::span<const InkRun> runs, int width) {
    Laid laid{{}, width, LINE_HEIGHT};
    int pen = 0;
    for (InkRun rest : runs)
        while (rest.left < rest.right) {
            InkRun next = rest;
            if (!rest.isPlain) next.right = std::min(rest.right, rest.left + (width - pen - 2) / CELL);
            if (next.right == rest.left || pen == width) {
                pen = 0;
                laid.height += LINE_HEIGHT;
                continue;
            }
            next.x = pen + (next.isPlain ? 0 : 1);
            next.y = laid.height - LINE_HEIGHT + 1;
            pen += LengthOf(next);
            rest.left = next.right;
            laid.runs.push_back(next);
        }
    return laid;
}

// Tries several widths for which the result is roughly square, and returns the result with the smallest area.
Laid LayTightly(std::span<const InkRun> runs) {
    float length = 0;
    for (const InkRun& run : runs) length += float(LengthOf(run));
    const int usual = int(std::sqrt(length / LINE_HEIGHT)); // cells in a line
    Laid best;
    for (int cells = usual / 2 + 1; cells <= usual * 2 + 1; ++cells) {
        Laid laid = LayInLines(runs, cells * CELL + 2);
        if (!best.width || laid.width * laid.height < best.width * best.height) best = std::move(laid);
    }
    return best;
}

// Copies a run with the pixels around it. Beyond the picture, the pixels of its edge are repeated.
void Copy(const SDL_Surface& picture, const InkRun& run, SDL_Surface& packed) {
    const int border = run.isPlain ? 0 : 1;
    for (int y = -1; y <= CELL; ++y) {
        const Row from = RowOf(picture, std::clamp(run.top * CELL + y, 0, picture.h - 1));
        const Row to = RowOf(packed, run.y + y).subspan(std::size_t(run.x - border), std::size_t(LengthOf(run)));
        for (int x = 0; x < int(to.size()); ++x)
            to[std::size_t(x)] = from[std::size_t(std::clamp(run.left * CELL - border + x, 0, picture.w - 1))];
    }
}

}

SDL_Surface* Pack(SDL_Surface* picture, Packing& packing) {
    Laid laid = LayTightly(FindRuns(*picture));
    const float kept = float(laid.width) * float(laid.height) / (float(picture->w) * float(picture->h));
    if (kept > 1 - MIN_SAVED) return picture;
    SDL_Surface* packed = SDL_CreateRGBSurfaceWithFormat(0, laid.width, laid.height, 32, picture->format->format);
    if (!packed) return picture;
    for (const InkRun& run : laid.runs) Copy(*picture, run, *packed);
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
    SDL_GetSurfaceBlendMode(picture, &blend);
    SDL_SetSurfaceBlendMode(packed, blend);
    packing = {
        std::move(laid.runs), Vec2{float(picture->w), float(picture->h)} / CELL, {float(packed->w), float(packed->h)}};
    SDL_FreeSurface(picture);
    return packed;
}

// ---- drawing

namespace {

using Axis = float SDL_FPoint::*;

// The part of a shape between two grid lines. If two shapes share a side, both are cut at exactly the same point of it,
// whatever its direction. Otherwise thin gaps would show between them.
Polygon Strip(std::span<const SDL_Vertex> shape, Axis axis, int begin, int end) {
    const auto cut = [axis](const SDL_Vertex* a, const SDL_Vertex* b, float line) {
        if (a->tex_coord.*axis > b->tex_coord.*axis) std::swap(a, b);
        const float share = (line - a->tex_coord.*axis) / (b->tex_coord.*axis - a->tex_coord.*axis);
        SDL_Vertex found = Between(*a, *b, share);
        found.tex_coord.*axis = line;
        return found;
    };
    Polygon strip;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const SDL_Vertex &here = shape[i], &next = shape[(i + 1) % shape.size()];
        const float from = here.tex_coord.*axis, to = next.tex_coord.*axis;
        if (from >= float(begin) && from <= float(end)) strip.push_back(here);
        for (const int line : {from < to ? begin : end, from < to ? end : begin})
            if ((from - float(line)) * (to - float(line)) < 0) strip.push_back(cut(&here, &next, float(line)));
    }
    return strip;
}

// The range of cells that a shape touches along one axis. A shape without width is in one cell.
struct Reach {
    Reach(const Polygon& shape, Axis axis, float cells) {
        const auto [least, most] = std::ranges::minmax(shape, {}, [axis](const auto& v) { return v.tex_coord.*axis; });
        begin = std::min(int(least.tex_coord.*axis), int(std::ceil(cells)) - 1);
        end = std::max(begin + 1, int(std::ceil(most.tex_coord.*axis)));
    }
    int begin, end;
};

}

// An upright shape has one part for each run. Any other shape has one for each cell, so that the corners of
// neighbouring parts meet.
void ForEachInked(const Packing& packing, std::span<const SDL_Vertex> shape,
                  const std::function<void(std::span<const SDL_Vertex>)>& take) {
    Polygon onGrid(shape.begin(), shape.end());
    for (auto& [position, color, place] : onGrid)
        place = {Clamp01(place.x) * packing.cells.x, Clamp01(place.y) * packing.cells.y};
    const Reach across(onGrid, &SDL_FPoint::x, packing.cells.x), down(onGrid, &SDL_FPoint::y, packing.cells.y);
    const bool isUpright = IsUpright(shape);
    Polygon row;
    int top = -1;
    for (const InkRun& run : packing.runs) {
        const int begin = std::max(run.left, across.begin), end = std::min(run.right, across.end);
        if (run.top < down.begin || run.top >= down.end || begin >= end) continue;
        if (run.top != top) row = Strip(onGrid, &SDL_FPoint::y, run.top, run.top + 1);
        top = run.top;
        for (int left = begin, right = 0; left < end; left = right) {
            right = isUpright ? end : left + 1;
            Polygon part = Strip(row, &SDL_FPoint::x, left, right);
            if (part.size() < 3) continue;
            for (auto& [position, color, place] : part)
                place = {(float(run.x) + (run.isPlain ? 0.5f : (place.x - float(run.left)) * CELL)) / packing.size.x,
                         (float(run.y) + (place.y - float(top)) * CELL) / packing.size.y};
            take(part);
        }
    }
}

}
