#pragma once
#include <SDL.h>
#include <cstdint>
#include <span>

namespace engine {

// Rows of pixels in memory: alpha, red, green and blue in 8 bits each. Colours are multiplied with their alpha. What a
// function writes tells how many pixels it takes.
using Pixel = std::uint32_t;
using Row = std::span<Pixel>;
using Ink = std::span<const Pixel>;

inline Row RowOf(const SDL_Surface& surface, std::int64_t y) {
    auto* pixels = static_cast<Uint8*>(surface.pixels) + y * surface.pitch;
    return {reinterpret_cast<Pixel*>(pixels), std::size_t(surface.w)};
}
Pixel PixelOf(SDL_Color);

void Cover(Row below, Ink);                      // lays ink over what is there
void Tint(Row tinted, Ink, Pixel color);         // multiplies it with a colour
void Mix(Row mixed, Ink a, Ink b, int shareOfB); // of 256

// A place within a row or column of pixels, and how far it is to the next one; both times 65536.
struct Walk {
    std::int64_t at, step;

    std::int64_t Whole() const { return at >> 16; }
    int Share() const { return int(at >> 8 & 255); } // of the next pixel
};

// Mixes the neighbours at each place.
void Stretch(Row stretched, Ink, Walk);

// Mixes the neighbours at places that lead anywhere within a picture. Beyond its sides they go on.
void Sample(Row sampled, const SDL_Surface& picture, Walk across, Walk down);

}
