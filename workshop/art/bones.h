#pragma once
#include "workshop/art/drawing.h"

namespace art {

// A drawing for the engine's skeletons.
struct Skeleton {
    std::string figure; // its bones and poses, as JSON
    std::string sheet;  // what the bones look like, side by side, as SVG
};
Skeleton MakeSkeleton(const Drawing&, const Palette&);

}
