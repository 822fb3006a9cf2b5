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
    void Tell(); // also what an earlier scene had no time for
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

    void Judge(const GameActivity&);
    void JudgeAhead(const std::shared_ptr<MatchRecorder>&); // a play that is over: the game may be closed before its result

    Achievements TakeNews(); // what the player hasn't been told yet
    void TellLater(const Achievements&);
    int untoldCoins = 0; // that were paid for them

private:
    int Pay(const Achievements&); // the coins
    void PayLater(const Rewards&);
    Routine PayRoutine();

    Achievements news;
    Rewards owed;
    Routine paying;

    FIELDS(AchievementMemory, Component)
};

}
