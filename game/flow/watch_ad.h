#pragma once
#include "engine/base/signal.h"

namespace turnsong {

// Shows a rewarded advert, then calls one of the callbacks. If there is no advert, or the player skips it, a message
// says so.
void WatchAdFor(engine::Callback<> earned, engine::Callback<> notEarned = nullptr);

}
