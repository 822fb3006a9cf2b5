#pragma once
#include "engine/base/asset.h"
#include <string>

namespace turnsong {

// Logs what is wrong with a field of a content file. The same message is logged only once until the game is closed.
void LogContentFault(const engine::Asset&, const std::string& field, const std::string& what);

}
