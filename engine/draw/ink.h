#pragma once
#include "engine/base/math.h"
#include <vector>

struct SDL_Surface;

namespace engine {

// Where a picture isn't transparent: boxes of its size, 0 to 1 and y down, that don't overlap. None: it is to be drawn
// whole, since little would be saved.
std::vector<Box> FindInk(const SDL_Surface&);

}
