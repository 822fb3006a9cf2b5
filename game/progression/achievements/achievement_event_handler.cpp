#include "game/progression/achievements/achievement_event_handler.h"
#include "engine/base/register.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"
#include "game/core/player_data_store.h"
#include "game/flow/player_info.h"
#include "game/flow/scene_controller.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/activity/action_event.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/rewards/reward_system.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/widgets/shade.h"

namespace turnsong {

REGISTER(AchievementEventHandler)
REGISTER(AchievementMemory)

constexpr float timeToReward = 4; // seconds after the cards

void AchievementEventHandler::Start() {
    AchievementMemory::Instance().collection = achievementCollection;
    RewardSystem::ins->IsShowing(); // it has to be there before something is owed: what it finds, it hands over at once
    GameActivityCenter::Instance().Register(*this);
}

void AchievementEventHandler::Gone() { GameActivityCenter::Instance().Unregister(*this); }

bool AchievementEventHandler::Accepts(const GameActivity& activity) const {
    return IsOneOf<FinishedGameActivity, LostGameActivity, ActionEventActivity>(this, activity);
}

void AchievementEventHandler::Handle(const GameActivity& activity) {
    if (!TheLevel().IsPlayedInEarnest() || TheLevel().isOtherMusic) return;
    const Achievements reached = achievementCollection->Check(activity);
    achievementNotificationController->Show(reached);
    if (GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED < 1) return;
    int coins = 0;
    Rewards things;
    for (const AchievementPtr& achievement : reached) {
        for (const auto& reward : achievement->rewards) {
            if (reward->rewardType == RewardType::GET_COIN) coins += reward->num;
            else things.push_back(reward);
        }
    }
    if (coins > 0) PayCoins(coins);
    if (!things.empty()) AchievementMemory::Instance().PayLater(things, *this);
}

// At once, and without a panel that he would have to close after each song.
void AchievementEventHandler::PayCoins(int coins) {
    PlayerDataStore::AddCoins(coins);
    PlayerInfoController::Instance().UpdatePlayerCoin();
    paidCoins += coins;
    if (coinsForAchievements) StartRoutine(TellOfCoins());
}

// With the cards, once he has read how he has sung.
Routine AchievementEventHandler::TellOfCoins() {
    co_yield Until{[] { return !Shade::IsUp(); }};
    txtCoins->text = "+" + std::to_string(paidCoins);
    coinsForAchievements->SetActive(true);
}

// ---- paying

void AchievementMemory::PayLater(const Rewards& rewards, const Component& scene) {
    for (const auto& reward : rewards) RewardSystem::ins->Owe(*reward);
    owed.insert(owed.end(), rewards.begin(), rewards.end());
    paying.Stop();
    paying = StartRoutine(PayRoutine(Ref(&scene)));
}

static bool IsPlayerFree() { // to look at what he gets
    return !IsSongScene(The<Scenes>().ActiveName()) && !LoadingScreen::IsShown() && !Shade::IsUp();
}

// In the scene in which he has earned it, or in the hub: the next song's result tells of that song.
Routine AchievementMemory::PayRoutine(Ref<const Component> scene) {
    co_yield Until{[&scene] { return !scene || IsPlayerFree(); }}; // he reads the cards first
    if (scene) co_yield WaitSeconds(timeToReward);
    const auto isInPlace = [&scene] {
        return scene || The<Scenes>().ActiveName() == SceneController::SCENE_MODE_SELECT();
    };
    co_yield Until{[&isInPlace] { return isInPlace() && IsPlayerFree(); }};
    RewardSystem::ins->HandOver(std::exchange(owed, {}));
}

}
