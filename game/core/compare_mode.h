#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// How achievements compare the player's result with their goal.
enum class CompareMode { EQUALS, LESS_THAN, MORE_THAN };
NAMED_VALUES(CompareMode, EQUALS, LESS_THAN, MORE_THAN)

}
