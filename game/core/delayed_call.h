#pragma once
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include <functional>

namespace turnsong {
using namespace engine;

// Calls a function later. The caller has to start the routine, usually on its own object. If that object is deactivated
// in the meantime, the function isn't called.
namespace DelayedCall {
inline Routine WaitThenInvoke(float seconds, std::function<void()> action) {
    co_yield WaitSeconds(seconds);
    if (action) action();
}
}

// Routines that continue after the object that started them is destroyed, even in the next scene.
namespace CoroutineFunction {
inline Routine StartRoutine(Routine routine) { return The<Game>().StartRoutine(std::move(routine)); }
inline Routine PlayAfterTime(float seconds, std::function<void()> action) {
    return StartRoutine(DelayedCall::WaitThenInvoke(seconds, std::move(action)));
}
}

}
