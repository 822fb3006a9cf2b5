#pragma once
#include "engine/ui/controls.h"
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
    Ref<Object> coinsForAchievements; // tells beside those of the song what has been paid; may be missing
    Ref<Label> txtCoins;              // in it

    bool Accepts(const GameActivity&) const override;
    void Handle(const GameActivity&) override;

protected:
    void Start() override;
    void Gone() override;

private:
    Routine TellOfCoins();

    int paidCoins = 0;

    FIELDS(AchievementEventHandler, Component, achievementNotificationController, achievementCollection,
           coinsForAchievements, txtCoins)
};

// What outlives the scene in which something was reached.
class AchievementMemory : public Singleton<AchievementMemory> {
public:
    // Some filters count in memory, so the collection stays loaded.
    std::shared_ptr<AchievementCollection> collection;

    struct Reached {
        Achievements achievements;
        int coins = 0; // that were paid for them
    };
    Reached Judge(const GameActivity&);

    // A play that is over, before anybody can tell of it: the game may be closed meanwhile. Whoever has it judged later
    // hears what it was worth.
    void JudgeAhead(const std::shared_ptr<MatchRecorder>&);

private:
    int Pay(const Achievements&); // the coins
    void PayLater(const Rewards&);
    Routine PayRoutine();

    Reached reachedAhead; // and not yet told
    Rewards owed;
    Routine paying;

    FIELDS(AchievementMemory, Component)
};

}
