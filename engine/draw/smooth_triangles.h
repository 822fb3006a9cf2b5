#pragma once
#include <SDL.h>
#include <span>

namespace engine {

// The graphics library's software renderer takes the nearest pixel of a picture that is turned or bent, so its edges come
// out ragged. These mix the four nearest ones.

SDL_Surface* MakeSmooth(SDL_Surface&); // the picture for it: a new surface, whose colours are multiplied with their alpha

// Triangles of three indices each, in one colour. The canvas has the format ARGB8888.
void DrawSmooth(SDL_Surface& canvas, const SDL_Surface& picture, std::span<const SDL_Vertex>,
                std::span<const int> indices);

}
