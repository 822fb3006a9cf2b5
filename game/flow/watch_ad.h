#pragma once
#include "engine/base/signal.h"

namespace turnsong {

// Shows an advert that earns something. The player is told when there is none, or when it was left too early. One of the
// two is called.
void WatchAdFor(engine::Callback<> earned, engine::Callback<> notEarned = nullptr);

}
