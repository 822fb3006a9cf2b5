#include "game/progression/activity/game_activity_center.h"
#include "engine/base/register.h"
#include <algorithm>

namespace turnsong {

REGISTER(GameActivityCenter)

void GameActivityCenter::PushActivity(std::shared_ptr<const GameActivity> activity) {
    if (std::ranges::find(pendingActivities, activity) == pendingActivities.end())
        pendingActivities.push_back(std::move(activity));
}

void GameActivityCenter::Register(IGameActivityHandler& handler) {
    if (std::ranges::find(handlers, Ref(&handler)) == handlers.end()) handlers.push_back(&handler);
}

void GameActivityCenter::Unregister(IGameActivityHandler& handler) { std::erase(handlers, Ref(&handler)); }

std::vector<Ref<IGameActivityHandler>> GameActivityCenter::HandlersFor(const GameActivity& activity) const {
    std::vector<Ref<IGameActivityHandler>> accepting;
    for (const auto& handler : handlers)
        if (handler && handler->Accepts(activity)) accepting.push_back(handler);
    return accepting;
}

void GameActivityCenter::Step() {
    std::erase_if(handlers, [](const auto& handler) { return !handler; });
    if (handlers.empty()) return;
    std::vector<std::shared_ptr<const GameActivity>> handled;
    for (const auto& activity : std::vector(pendingActivities)) { // new ones wait for the next frame
        const auto accepting = HandlersFor(*activity);
        if (!accepting.empty() || activity->DropIfUnhandled()) handled.push_back(activity);
        for (const auto& handler : accepting) Deliver(*activity, handler);
    }
    std::erase_if(pendingActivities, [&](const auto& one) { return std::ranges::find(handled, one) != handled.end(); });
}

void GameActivityCenter::Deliver(const GameActivity& activity, const Ref<IGameActivityHandler>& handler) {
    try {
        if (handler) handler->Handle(activity);
    } catch (const std::exception& error) { // the other handlers are still called
        LogError("An activity was not handled: {}", error.what());
    }
}

}
