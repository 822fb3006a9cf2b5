#pragma once
#include "engine/base/math.h"
#include <span>
#include <vector>

struct SDL_Surface;

namespace engine {

// Where a picture isn't transparent: boxes of its size, 0 to 1 and y down, that don't overlap. None: it is to be drawn
// whole, since little would be saved.
std::vector<Box> FindInk(const SDL_Surface&);

// Only these boxes, side by side and each with the pixels around it, so that the rest takes no memory. `places` are theirs
// in what is returned.
SDL_Surface* PackInk(const SDL_Surface&, std::span<const Box> ink, std::vector<Box>& places);

}
