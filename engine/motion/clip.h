#pragma once
#include "engine/motion/animator.h"

namespace engine {

// Writes what a clip shows at a time to an object and those below. With a weight below 1 it is mixed with what is
// there.
void ShowClip(const AnimationClip&, float time, Object&, float weight);

}
