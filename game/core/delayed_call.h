#pragma once
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include <functional>

namespace turnsong {
using namespace engine;

// Does something later. The caller starts the routine, usually on itself: it is over when its host is switched off.
namespace DelayedCall {
inline Routine WaitThenInvoke(float seconds, std::function<void()> action) {
    co_yield WaitSeconds(seconds);
    if (action) action();
}
}

// Routines that go on when the object that asked for them is gone, also from scene to scene.
namespace CoroutineFunction {
inline Routine StartRoutine(Routine routine) { return The<Game>().StartRoutine(std::move(routine)); }
inline Routine PlayAfterTime(float seconds, std::function<void()> action) {
    return StartRoutine(DelayedCall::WaitThenInvoke(seconds, std::move(action)));
}
}

}
