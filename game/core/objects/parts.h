#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Shows or hides a part that a screen may lack.
inline void Switch(const Ref<Object>& part, bool isShown) {
    if (part) part->SetActive(isShown);
}

}
