#pragma once
#include <SDL.h>
#include <cstdint>

namespace engine {

// Rows of pixels in memory: alpha, red, green and blue in 8 bits each. Colours are multiplied with their alpha.
using Pixel = std::uint32_t;

Pixel PixelOf(SDL_Color);

void Cover(Pixel* below, const Pixel* ink, int count);                           // lays ink over what is there
void Tint(Pixel* tinted, const Pixel* row, Pixel color, int count);              // multiplies it with a colour
void Mix(Pixel* mixed, const Pixel* a, const Pixel* b, int shareOfB, int count); // of 256

// A place within a row or column of pixels, and how far it is to the next one; both times 65536.
struct Walk {
    std::int64_t at, step;

    std::int64_t Whole() const { return at >> 16; }
    int Share() const { return int(at >> 8 & 255); } // of the next pixel
};

// Mixes the neighbours at each place.
void Stretch(Pixel* stretched, const Pixel* row, Walk, int count);

// The same at places that lead anywhere within a picture. Beyond its sides they go on.
void Sample(Pixel* sampled, const SDL_Surface& picture, Walk across, Walk down, int count);

inline Pixel* RowOf(const SDL_Surface& surface, std::int64_t y) {
    return reinterpret_cast<Pixel*>(static_cast<char*>(surface.pixels) + y * surface.pitch);
}

}
