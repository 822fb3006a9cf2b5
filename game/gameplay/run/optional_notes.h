#pragma once
#include "game/catalogue/level_data.h"

namespace turnsong {

// Notes that nobody has to touch, such as lures that do harm. The stage defines which ones these are (`looks`). Modes
// that can't use them leave them out. So does a run for which the player has chosen another song's music.
bool IsOptional(const BoxBaseData&, const NoteMappingData* looks);
void RemoveOptionalNotes(LevelData&, const NoteMappingData* looks);

}
