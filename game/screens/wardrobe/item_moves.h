#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

class MapData;

// Lets something to wear do what it does in a song, as long as the routine goes on. It is gone only after that.
Routine Move(Object* shown);

void FillScreen(const MapData& stage); // as small as it can be for that

}
