#include "engine/draw/memory_backend.h"
#include <cmath>
#include <stdexcept>

namespace engine {

constexpr float SMALLEST_AREA = 0.001f, FARTHEST = 1e8f; // pixels; prevent divisions by 0 and integer overflows
constexpr int ONE = 65536;                               // one pixel, in a SamplePosition
constexpr Pixel WHITE = 0xFFFFFFFF;

MemoryBackend::MemoryBackend(int width, int height) { Resize(width, height); }

MemoryBackend::MemoryBackend(std::shared_ptr<SDL_Window> window) : window(std::move(window)) { Size(); }

void MemoryBackend::Resize(int width, int height) {
    const auto make = [&] {
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
        if (!surface) throw std::runtime_error(std::string("no picture can be drawn: ") + SDL_GetError());
        return std::shared_ptr<SDL_Surface>(surface, SDL_FreeSurface);
    };
    screen = make();
    layer = make();
    canvas = screen.get();
    color.resize(std::size_t(width));
    made.resize(std::size_t(width));
}

SDL_Point MemoryBackend::Size() {
    if (const SDL_Surface* shown = window ? SDL_GetWindowSurface(window.get()) : nullptr)
        if (!screen || shown->w != screen->w || shown->h != screen->h) Resize(shown->w, shown->h);
    if (!screen) throw std::runtime_error(std::string("nothing can be shown in the window: ") + SDL_GetError());
    return {screen->w, screen->h};
}

void MemoryBackend::Show() {
    if (!window) return;
    SDL_BlitSurface(screen.get(), nullptr, SDL_GetWindowSurface(window.get()), nullptr);
    SDL_UpdateWindowSurface(window.get());
}

bool MemoryBackend::CopyTo(Image32& image) {
    return SDL_ConvertPixels(screen->w, screen->h, screen->format->format, screen->pixels, screen->pitch,
                             SDL_PIXELFORMAT_RGBA32, image.pixels.data(), image.width * 4) == 0;
}

void MemoryBackend::Clear(Color background) {
    std::ranges::fill(color, PixelOf(ToSdl(background)));
    for (int y = 0; y < screen->h; ++y) Blend(RowOf(*screen, y), color);
}

void MemoryBackend::Add(const SizedPicture* picture, std::span<const SDL_Vertex> shape) {
    const Pixel tint = PixelOf(shape[0].color);
    Paint paint{nullptr, WHITE, tint >> 24 == 255};
    if (picture) paint = {picture->pixels.get(), tint, picture->isOpaque && tint == WHITE};
    else std::ranges::fill(color, tint);
    static const Packing whole;
    const Packing& packing = picture ? picture->packing : whole;
    if (IsUpright(shape)) return AddUpright(paint, shape, packing);
    const auto add = [&](std::span<const SDL_Vertex> part) {
        for (std::size_t i = 2; i < part.size(); ++i) AddTriangle(paint, {part[0], part[i - 1], part[i]});
    };
    if (packing.runs.empty()) add(shape);
    else ForEachInked(packing, shape, add);
}

void MemoryBackend::Lay(const Paint& paint, int x, int y, ConstRow ink) {
    if (canvas != screen.get()) layerTop = std::min(layerTop, y), layerEnd = std::max(layerEnd, y + 1);
    const Row below = RowOf(*canvas, y).subspan(std::size_t(x), ink.size());
    if (paint.isOpaque) {
        std::ranges::copy(ink, below.begin());
        return;
    }
    if (paint.tint != WHITE) {
        const Row tinted = Row(made).first(ink.size());
        Tint(tinted, ink, paint.tint);
        ink = tinted;
    }
    Blend(below, ink);
}

// ---- layers

void MemoryBackend::BeginLayer() {
    canvas = layer.get();
    layerTop = screen->h;
    layerEnd = 0;
}

void MemoryBackend::EndLayer(Uint8 alpha) {
    canvas = screen.get();
    for (int y = layerTop; y < layerEnd; ++y) {
        const Row row = RowOf(*layer, y);
        Tint(made, row, PixelOf({255, 255, 255, alpha}));
        Blend(RowOf(*screen, y), made);
        std::ranges::fill(row, 0);
    }
}

// ---- upright pictures

// Maps one axis of an upright picture to the screen, both in whole pixels.
struct MemoryBackend::Side {
    int from, size; // on the screen
    int begin, end; // in the picture, which is mirrored if `end` is less than `begin`

    Side(float first, float last, float begins, float ends, int pixels) {
        if (first > last) std::swap(first, last), std::swap(begins, ends);
        from = int(std::clamp(first, -FARTHEST, FARTHEST));
        size = int(std::min(last - first, FARTHEST));
        begin = int(Clamp01(begins) * float(pixels));
        end = int(Clamp01(ends) * float(pixels));
        if (begin == end) begin < pixels ? ++end : --begin;
    }

    double Each() const { return double(end - begin) / size; } // picture pixels per screen pixel
    SamplePosition PositionAt(int place) const {
        const auto step = std::int64_t(Each() * ONE);
        return {((std::int64_t(begin) << 16) + step / 2 - ONE / 2) + (place - from) * step, step};
    }
    std::int64_t Within(std::int64_t pixel) const {
        return std::clamp<std::int64_t>(pixel, std::min(begin, end), std::max(begin, end) - 1);
    }
    // The range of the screen that shows a part of the picture. Neighbouring parts meet without a gap.
    std::pair<int, int> PlaceOf(int first, int last, int screen) const {
        const auto cut = [&](int pixel) {
            const double place = std::ceil(double(pixel - begin) / Each() + from - 0.5);
            return int(std::clamp<double>(place, std::max(0, from), std::max(0, std::min(screen, from + size))));
        };
        return std::minmax({cut(first), cut(last)});
    }
};

void MemoryBackend::AddUpright(const Paint& paint, std::span<const SDL_Vertex> shape, const Packing& packing) {
    const bool isPacked = !packing.runs.empty();
    const int width = isPacked ? int(packing.cells.x * CELL) : paint.picture ? paint.picture->w : 1;
    const int height = isPacked ? int(packing.cells.y * CELL) : paint.picture ? paint.picture->h : 1;
    const SDL_Vertex &one = shape[0], &other = shape[2];
    const Side across(one.position.x, other.position.x, one.tex_coord.x, other.tex_coord.x, width);
    const Side down(one.position.y, other.position.y, one.tex_coord.y, other.tex_coord.y, height);
    if (across.size == 0 || down.size == 0) return;
    const auto add = [&](const InkRun& run, int endX, int endY) {
        const auto [left, right] = across.PlaceOf(run.left * CELL, std::min(endX, width), screen->w);
        const auto [top, bottom] = down.PlaceOf(run.top * CELL, std::min(endY, height), screen->h);
        if (left >= right) return;
        const auto count = std::size_t(right - left);
        for (int y = top; y < bottom; ++y)
            Lay(paint, left, y,
                paint.picture ? UprightRow(*paint.picture, run, across, down, left, y, count)
                              : ConstRow(color).first(count));
    };
    if (!isPacked) return add({}, width, height);
    for (const InkRun& run : packing.runs) add(run, run.right * CELL, (run.top + 1) * CELL);
}

ConstRow MemoryBackend::UprightRow(const SDL_Surface& picture, const InkRun& run, const Side& across, const Side& down,
                                   int left, int y, std::size_t count) {
    const SamplePosition u = across.PositionAt(left), v = down.PositionAt(y);
    const std::int64_t above = down.Within(v.Whole()), below = down.Within(v.Whole() + 1);
    const int aside = run.x - run.left * CELL, under = run.y - run.top * CELL; // packed minus original position
    const ConstRow upper = RowOf(picture, above + under), lower = RowOf(picture, below + under);
    const Row row = Row(made).first(count);
    if (run.isPlain) {
        const auto column = std::size_t(run.x);
        Mix(row.first(1), upper.subspan(column), lower.subspan(column), v.Share());
        std::ranges::fill(row, Pixel(row[0]));
        return row;
    }
    const bool isCopy = u.step == ONE && u.Share() == 0 && (v.Share() == 0 || above == below);
    if (isCopy) return upper.subspan(std::size_t(u.Whole() + aside), count);

    // The range of picture pixels that this row interpolates. Beyond the picture, the pixels of its edge are repeated.
    const std::int64_t last = u.at + u.step * std::int64_t(count - 1);
    const std::int64_t first = std::min(u.at, last) >> 16, end = (std::max(u.at, last) >> 16) + 2;
    const std::int64_t from = across.Within(first), to = across.Within(end - 1) + 1;
    mixed.resize(std::size_t(end - first));
    const Row inside = Row(mixed).subspan(std::size_t(from - first), std::size_t(to - from));
    const auto begin = std::size_t(from + aside);
    Mix(inside, upper.subspan(begin), lower.subspan(begin), v.Share());
    std::fill(mixed.begin(), mixed.begin() + (from - first), inside.front());
    std::fill(mixed.end() - (end - to), mixed.end(), inside.back());

    Stretch(row, mixed, {u.at - (first << 16), u.step});
    return row;
}

// ---- all other shapes

// The first pixel whose middle isn't before a position. So neighbouring shapes share an edge, but no pixel.
static int FirstFrom(float place, int screen) { return int(std::clamp(std::ceil(place - 0.5f), 0.0f, float(screen))); }

static std::pair<float, float> SpanAt(float y, const std::array<SDL_Vertex, 3>& corners) {
    std::pair<float, float> span(1e9f, -1e9f);
    for (std::size_t i = 0; i < 3; ++i) {
        SDL_FPoint upper = corners[i].position, lower = corners[(i + 1) % 3].position;
        if (upper.y > lower.y) std::swap(upper, lower); // so that a neighbour with the same edge gets the same result
        if (y < upper.y || y >= lower.y) continue;
        const float x = upper.x + (y - upper.y) * (lower.x - upper.x) / (lower.y - upper.y);
        span = {std::min(span.first, x), std::max(span.second, x)};
    }
    return span;
}

void MemoryBackend::AddTriangle(const Paint& paint, const std::array<SDL_Vertex, 3>& corners) {
    const auto& [a, b, c] = corners;
    const SDL_FPoint ab{b.position.x - a.position.x, b.position.y - a.position.y};
    const SDL_FPoint ac{c.position.x - a.position.x, c.position.y - a.position.y};
    const float area = ab.x * ac.y - ac.x * ab.y;
    if (!(std::abs(area) >= SMALLEST_AREA)) return; // also true if a coordinate is NaN

    // Returns which position of the picture, along one axis, is shown at a place on the screen, and how much it changes
    // from one pixel of the screen to the next. The place is relative to `a`.
    const auto sampleFrom = [&](Vec2 place, float SDL_FPoint::* axis, int side) {
        const float size = float(side) * ONE, atA = a.tex_coord.*axis * size;
        const float toB = b.tex_coord.*axis * size - atA, toC = c.tex_coord.*axis * size - atA;
        const float along = (toB * ac.y - toC * ab.y) / area, down = (toC * ab.x - toB * ac.x) / area;
        return SamplePosition{std::int64_t(atA + place.x * along + place.y * down - ONE / 2), std::int64_t(along)};
    };
    const auto [top, bottom] = std::minmax({a.position.y, b.position.y, c.position.y});
    for (int y = FirstFrom(top, screen->h); y < FirstFrom(bottom, screen->h); ++y) {
        const float middle = float(y) + 0.5f;
        const auto [left, right] = SpanAt(middle, corners);
        const int from = FirstFrom(left, screen->w), end = FirstFrom(right, screen->w);
        if (from >= end) continue;
        const Row row = Row(paint.picture ? made : color).first(std::size_t(end - from));
        const Vec2 place{float(from) + 0.5f - a.position.x, middle - a.position.y};
        if (paint.picture)
            Sample(row, *paint.picture, sampleFrom(place, &SDL_FPoint::x, paint.picture->w),
                   sampleFrom(place, &SDL_FPoint::y, paint.picture->h));
        Lay(paint, from, y, row);
    }
}

}
