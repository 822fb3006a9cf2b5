#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Shows or hides a part of a screen. Does nothing if the screen doesn't have it.
inline void Switch(const Ref<Object>& part, bool isShown) {
    if (part) part->SetActive(isShown);
}

}
