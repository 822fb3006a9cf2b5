#pragma once
#include "game/catalogue/level_data.h"

namespace turnsong {

// A stage can lay notes on the lanes that nobody has to touch, such as lures that bite. Only a song on lanes has them.
bool IsLaid(const BoxBaseData&, const NoteMappingData* looks);
void LeaveOutLaidNotes(LevelData&, const NoteMappingData* looks);

}
