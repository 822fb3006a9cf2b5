#pragma once
#include "engine/motion/animator.h"

namespace engine {

// Returns whether a clip can animate this value. It is written as in ClipCurve: "position.x", "Sprite.color.r".
bool IsClipValue(std::string_view);

// Applies a clip's values at a given time to an object and its descendants. With a weight below 1 they are blended with
// the current values.
void ShowClip(const AnimationClip&, float time, Object&, float weight);

}
