#pragma once
#include "engine/base/asset.h"
#include <string>

namespace turnsong {

// Tells the log, once in a run of the game, what is wrong with a field of somebody's content.
void TellFault(const engine::Asset&, const std::string& field, const std::string& what);

}
