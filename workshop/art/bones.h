#pragma once
#include "workshop/art/drawing.h"

namespace art {

// A drawing converted to a skeleton, which the engine can animate.
struct Skeleton {
    std::string figure; // bones and poses, as JSON
    std::string sheet;  // pictures of all bones, side by side, as SVG
};
Skeleton MakeSkeleton(const Drawing&, const Palette&);

}
