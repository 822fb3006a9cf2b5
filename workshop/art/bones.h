#pragma once
#include "workshop/art/drawing.h"

namespace art {

// A drawing, converted for the engine's skeletons.
struct Skeleton {
    std::string figure; // its bones and poses, as JSON
    std::string sheet;  // pictures of all bones, side by side, as SVG
};
Skeleton MakeSkeleton(const Drawing&, const Palette&);

}
