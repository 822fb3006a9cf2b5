#pragma once
#include "game/core/singleton.h"
#include "game/progression/activity/game_activity.h"
#include <memory>
#include <vector>

namespace turnsong {

// An event bus: passes activities to all handlers that accept them. An activity waits, even from scene to scene, until
// there is such a handler.
class GameActivityCenter : public Singleton<GameActivityCenter> {
public:
    void PushActivity(std::shared_ptr<const GameActivity>); // delivered in the next frame's step
    void Register(IGameActivityHandler&);
    void Unregister(IGameActivityHandler&);

private:
    void Step() override;
    int StepPlace() const override { return -100; } // before all controllers
    std::vector<Ref<IGameActivityHandler>> TakersOf(const GameActivity&) const;
    static void Hand(const GameActivity&, const Ref<IGameActivityHandler>& taker);

    std::vector<std::shared_ptr<const GameActivity>> pendingActivities;
    std::vector<Ref<IGameActivityHandler>> handlers;

    FIELDS(GameActivityCenter, Component)
};

}
