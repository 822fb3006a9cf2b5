#pragma once
#include "engine/base/signal.h"

namespace turnsong {

// Shows an advert that earns something. The player is told when there is none, or when it was left too early.
void WatchAdFor(engine::Callback<> earned);

}
