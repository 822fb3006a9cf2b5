#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

class MapData;

// Animates a cosmetic item as in a song, for as long as the routine runs. The object must exist for that long.
Routine AnimatePreview(Object* shown);

void FillScreen(const MapData& stage); // scales the stage so that it just fills the screen

}
