#pragma once
#include <SDL.h>
#include <cstdint>
#include <span>

namespace engine {

// Rows of pixels in memory: ARGB with 8 bits per channel and premultiplied alpha. The length of the row that a function
// writes determines how many pixels it reads.
using Pixel = std::uint32_t;
using Row = std::span<Pixel>;
using ConstRow = std::span<const Pixel>;

inline Row RowOf(const SDL_Surface& surface, std::int64_t y) {
    auto* pixels = static_cast<Uint8*>(surface.pixels) + y * surface.pitch;
    return {reinterpret_cast<Pixel*>(pixels), std::size_t(surface.w)};
}
Pixel PixelOf(SDL_Color);

void Blend(Row below, ConstRow);                           // blends pixels over the existing ones
void Tint(Row tinted, ConstRow, Pixel color);              // writes pixels multiplied with a colour
void Mix(Row mixed, ConstRow a, ConstRow b, int shareOfB); // shareOfB: 0 to 256

// A position along a row or column of a picture, and its change from one written pixel to the next. Both are 16.16
// fixed point numbers: 65536 is one pixel.
struct SamplePosition {
    std::int64_t at, step;

    std::int64_t Whole() const { return at >> 16; }
    int Share() const { return int(at >> 8 & 255); } // weight of the next pixel when both are mixed, 0 to 255
};

// Interpolates between the two neighbouring pixels at each position.
void Stretch(Row stretched, ConstRow, SamplePosition);

// Bilinear sampling along any straight line through a picture. Beyond its edges, the pixels of the edge are repeated.
void Sample(Row sampled, const SDL_Surface& picture, SamplePosition across, SamplePosition down);

}
