#include "engine/draw/smooth_triangles.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>

namespace engine {

namespace {

constexpr int FRACTION = 16;                                 // bits of a place within a pixel
constexpr float SMALLEST_AREA = 0.001f, LARGEST_SIDE = 1e5f; // pixels

using Pixel = std::uint32_t;        // alpha, red, green, blue
constexpr Pixel OTHER = 0x00FF00FF; // every other part of a pixel, so that two are reckoned with at once

Pixel Times(Pixel pixel, Pixel share) { // of 256
    return ((pixel & OTHER) * share >> 8 & OTHER) | ((pixel >> 8 & OTHER) * share & ~OTHER);
}

Pixel Mix(Pixel a, Pixel b, Pixel share) { return a == b ? a : Times(a, 256 - share) + Times(b, share); }

Pixel Tinted(Pixel pixel, SDL_Color tint) {
    const auto part = [&](int shift, int share) { return (pixel >> shift & 255) * Pixel(share + 1) >> 8 << shift; };
    return Times(part(24, 255) | part(16, tint.r) | part(8, tint.g) | part(0, tint.b), Pixel(tint.a) + 1);
}

class Triangle {
public:
    Triangle(SDL_Surface& canvas, const SDL_Surface& picture, const std::array<SDL_Vertex, 3>& corners)
        : canvas(canvas), picture(picture), corners(corners), tint(corners[0].color) {}

    void Draw() const {
        const auto [a, b, c] = corners;
        const float area = (b.position.x - a.position.x) * (c.position.y - a.position.y) -
                           (c.position.x - a.position.x) * (b.position.y - a.position.y);
        if (std::abs(area) < SMALLEST_AREA) return;
        const auto slopes = [&](float ofB, float ofC) {
            return std::pair((ofB * (c.position.y - a.position.y) - ofC * (b.position.y - a.position.y)) / area,
                             (ofC * (b.position.x - a.position.x) - ofB * (c.position.x - a.position.x)) / area);
        };
        const float width = float(picture.w), height = float(picture.h);
        const auto [uAlong, uDown] =
            slopes((b.tex_coord.x - a.tex_coord.x) * width, (c.tex_coord.x - a.tex_coord.x) * width);
        const auto [vAlong, vDown] =
            slopes((b.tex_coord.y - a.tex_coord.y) * height, (c.tex_coord.y - a.tex_coord.y) * height);

        const float top = std::min({a.position.y, b.position.y, c.position.y});
        const float bottom = std::max({a.position.y, b.position.y, c.position.y});
        for (int y = std::max(0, FirstFrom(top)); y < std::min(canvas.h, FirstFrom(bottom)); ++y) {
            const float middle = float(y) + 0.5f;
            const auto [left, right] = SpanAt(middle);
            const int from = std::max(0, FirstFrom(left)), to = std::min(canvas.w, FirstFrom(right));
            const float x = float(from) + 0.5f - a.position.x, down = middle - a.position.y;
            DrawRow(y, from, to, {a.tex_coord.x * width + x * uAlong + down * uDown - 0.5f, uAlong},
                    {a.tex_coord.y * height + x * vAlong + down * vDown - 0.5f, vAlong});
        }
    }

private:
    struct Walk {
        float from, step;
    };

    // The first pixel whose middle isn't before a place: neighbours share an edge, and no pixel.
    static int FirstFrom(float place) { return int(std::ceil(std::clamp(place, 0.0f, LARGEST_SIDE) - 0.5f)); }

    std::pair<float, float> SpanAt(float y) const {
        std::pair<float, float> span(1e9f, -1e9f);
        for (std::size_t i = 0; i < 3; ++i) {
            SDL_FPoint upper = corners[i].position, lower = corners[(i + 1) % 3].position;
            if (upper.y > lower.y) std::swap(upper, lower); // it comes out the same for the neighbour
            if (y < upper.y || y >= lower.y) continue;
            const float x = upper.x + (y - upper.y) * (lower.x - upper.x) / (lower.y - upper.y);
            span = {std::min(span.first, x), std::max(span.second, x)};
        }
        return span;
    }

    void DrawRow(int y, int from, int to, Walk across, Walk down) const {
        constexpr float one = 1 << FRACTION;
        auto u = std::int64_t(across.from * one), v = std::int64_t(down.from * one);
        const auto uStep = std::int64_t(across.step * one), vStep = std::int64_t(down.step * one);
        Pixel* pixel = reinterpret_cast<Pixel*>(static_cast<char*>(canvas.pixels) + std::ptrdiff_t(y) * canvas.pitch);
        const bool isPlain = tint.r == 255 && tint.g == 255 && tint.b == 255 && tint.a == 255;
        for (int x = from; x < to; ++x, u += uStep, v += vStep) {
            Pixel ink = At(u, v);
            if (!isPlain) ink = Tinted(ink, tint);
            const Pixel alpha = ink >> 24;
            if (alpha == 255) pixel[x] = ink;
            else if (ink) pixel[x] = ink + Times(pixel[x], 256 - alpha - (alpha >> 7));
        }
    }

    // Beyond the picture, its edge goes on.
    Pixel At(std::int64_t u, std::int64_t v) const {
        const std::int64_t column = u >> FRACTION, row = v >> FRACTION;
        const auto left = std::clamp<std::int64_t>(column, 0, picture.w - 1);
        const auto right = std::clamp<std::int64_t>(column + 1, 0, picture.w - 1);
        const Pixel *upper = RowAt(row), *lower = RowAt(row + 1);
        const Pixel across = Pixel(u >> (FRACTION - 8) & 255), down = Pixel(v >> (FRACTION - 8) & 255);
        return Mix(Mix(upper[left], upper[right], across), Mix(lower[left], lower[right], across), down);
    }
    const Pixel* RowAt(std::int64_t row) const {
        const auto within = std::clamp<std::int64_t>(row, 0, picture.h - 1);
        return reinterpret_cast<const Pixel*>(static_cast<const char*>(picture.pixels) + within * picture.pitch);
    }

    SDL_Surface& canvas;
    const SDL_Surface& picture;
    const std::array<SDL_Vertex, 3>& corners;
    const SDL_Color tint;
};

}

SDL_Surface* MakeSmooth(SDL_Surface& surface) {
    SDL_Surface* smooth = SDL_ConvertSurfaceFormat(&surface, SDL_PIXELFORMAT_ARGB8888, 0);
    if (smooth)
        SDL_PremultiplyAlpha(smooth->w, smooth->h, SDL_PIXELFORMAT_ARGB8888, smooth->pixels, smooth->pitch,
                             SDL_PIXELFORMAT_ARGB8888, smooth->pixels, smooth->pitch);
    return smooth;
}

void DrawSmooth(SDL_Surface& canvas, const SDL_Surface& picture, std::span<const SDL_Vertex> vertices,
                std::span<const int> indices) {
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const std::array<SDL_Vertex, 3> corners{vertices[std::size_t(indices[i])], vertices[std::size_t(indices[i + 1])],
                                                vertices[std::size_t(indices[i + 2])]};
        Triangle(canvas, picture, corners).Draw();
    }
}

}
