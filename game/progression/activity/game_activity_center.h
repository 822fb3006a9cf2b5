#pragma once
#include "game/core/singleton.h"
#include "game/progression/activity/game_activity.h"
#include <memory>
#include <vector>

namespace turnsong {

// An event bus: passes activities to all handlers that accept them. Until there is such a handler, an activity waits,
// even from scene to scene, unless its DropIfUnhandled returns true.
class GameActivityCenter : public Singleton<GameActivityCenter> {
public:
    void PushActivity(std::shared_ptr<const GameActivity>); // delivered in the next frame's step
    // Removes and returns the activities of this kind that still wait for a handler.
    template<class Kind> std::vector<std::shared_ptr<const Kind>> Take() {
        std::vector<std::shared_ptr<const Kind>> taken;
        std::erase_if(pendingActivities, [&](const auto& activity) {
            const auto found = std::dynamic_pointer_cast<const Kind>(activity);
            if (found) taken.push_back(found);
            return bool(found);
        });
        return taken;
    }
    void Register(IGameActivityHandler&);
    void Unregister(IGameActivityHandler&);

private:
    void Step() override;
    int StepOrder() const override { return -100; } // before all controllers
    std::vector<Ref<IGameActivityHandler>> HandlersFor(const GameActivity&) const;
    static void Deliver(const GameActivity&, const Ref<IGameActivityHandler>& handler);

    std::vector<std::shared_ptr<const GameActivity>> pendingActivities;
    std::vector<Ref<IGameActivityHandler>> handlers;

    FIELDS(GameActivityCenter, Component)
};

}
