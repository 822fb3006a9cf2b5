#pragma once
#include "game/core/singleton.h"
#include "game/progression/achievements/achievement_collection.h"

namespace turnsong {

class AchievementNotificationController;

// Hears of what was played, has the collection judge it, shows what was reached, and has the player paid for it.
class AchievementEventHandler : public Component, public IGameActivityHandler {
public:
    // set in the scene
    Ref<AchievementNotificationController> achievementNotificationController;
    std::shared_ptr<AchievementCollection> achievementCollection;

    bool Accepts(const GameActivity&) const override;
    void Handle(const GameActivity&) override;

protected:
    void Start() override;
    void Gone() override;

private:
    FIELDS(AchievementEventHandler, Component, achievementNotificationController, achievementCollection)
};

// What outlives the scene in which something was reached.
class AchievementMemory : public Singleton<AchievementMemory> {
public:
    // Some filters count in memory, so the collection stays loaded.
    std::shared_ptr<AchievementCollection> collection;

    // The player's from now on, and shown a little later, all in one heap. Who has left the scene by then sees it in the hub.
    void PayLater(const Rewards&, const Component& scene);

private:
    Routine PayRoutine(Ref<const Component> scene);

    Rewards owed;
    Routine paying;

    FIELDS(AchievementMemory, Component)
};

}
