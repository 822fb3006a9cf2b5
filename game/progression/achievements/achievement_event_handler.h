#pragma once
#include "engine/ui/controls.h"
#include "game/core/singleton.h"
#include "game/progression/achievements/achievement_collection.h"

namespace turnsong {

class AchievementNotificationController;

// Checks after each play which achievements were reached, announces them, and hands out their rewards.
class AchievementEventHandler : public Component, public IGameActivityHandler {
public:
    // set in the scene
    Ref<AchievementNotificationController> achievementNotificationController;
    std::shared_ptr<AchievementCollection> achievementCollection;
    Ref<Object> coinsForAchievements; // shows the coins for achievements, next to those for the song; may be missing
    Ref<Label> txtCoins;              // inside `coinsForAchievements`

    bool Accepts(const GameActivity&) const override;
    void Handle(const GameActivity&) override;

protected:
    void Start() override;
    void Gone() override;

private:
    void Announce(); // announces everything new, including what was reached in earlier scenes
    Routine AnnounceCoins();

    int paidCoins = 0;

    FIELDS(AchievementEventHandler, Component, achievementNotificationController, achievementCollection,
           coinsForAchievements, txtCoins)
};

// The data that has to outlive the scene in which an achievement was reached.
class AchievementMemory : public Singleton<AchievementMemory> {
public:
    // Some filters count in memory, so the collection stays loaded.
    CheckedPtr<AchievementCollection> collection;

    void Check(const GameActivity&);
    // Checks a play and its stage's events as soon as it is over, because the game may be closed before the result is
    // shown.
    void CheckBeforeResult(const std::shared_ptr<MatchRecorder>&);

    Achievements TakeUnannounced(); // returns what hasn't been announced yet, and clears it
    void AnnounceLater(const Achievements&);
    int unannouncedCoins = 0; // coins for achievements that haven't been announced yet

private:
    int Pay(const Achievements&); // returns the number of coins paid
    void PayLater(const Rewards&);
    Routine PayRoutine();

    Achievements unannounced;
    Rewards owed;
    Routine paying;

    FIELDS(AchievementMemory, Component)
};

}
