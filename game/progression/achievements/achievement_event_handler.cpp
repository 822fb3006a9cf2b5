#include "game/progression/achievements/achievement_event_handler.h"
#include "engine/base/register.h"
#include "engine/scene/scenes.h"
#include "engine/store/resources.h"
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

void AchievementEventHandler::Start() {
    AchievementMemory::Instance().collection = achievementCollection;
    // Creates the RewardSystem now, because it begins by giving all stored rewards, and this scene may store new ones.
    RewardSystem::ins->IsShowing();
    GameActivityCenter::Instance().Register(*this);
    Announce();
}

void AchievementEventHandler::Gone() { GameActivityCenter::Instance().Unregister(*this); }

bool AchievementEventHandler::Accepts(const GameActivity& activity) const {
    return IsOneOf<FinishedGameActivity, LostGameActivity, ActionEventActivity>(this, activity);
}

void AchievementEventHandler::Handle(const GameActivity& activity) {
    AchievementMemory::Instance().Check(activity);
    Announce();
}

void AchievementEventHandler::Announce() {
    AchievementMemory& memory = AchievementMemory::Instance();
    achievementNotificationController->Show(memory.TakeUnannounced());
    if (memory.unannouncedCoins == 0) return;
    PlayerInfoController::Instance().UpdatePlayerCoin();
    StartRoutine(AnnounceCoins());
}

// Shows the coins together with the cards, once nothing covers the result any more.
Routine AchievementEventHandler::AnnounceCoins() {
    co_yield Until{[] { return !Shade::IsUp(); }};
    if (!achievementNotificationController->IsTelling()) co_return; // the player has left, and sees the coins next time
    paidCoins += std::exchange(AchievementMemory::Instance().unannouncedCoins, 0);
    if (!coinsForAchievements) co_return;
    txtCoins->text = "+" + std::to_string(paidCoins);
    coinsForAchievements->SetActive(true);
}

// ---- judging

void AchievementMemory::Check(const GameActivity& activity) {
    const auto* play = dynamic_cast<const PlayActivity*>(&activity);
    const bool isJudged = play && play->Recorder->isJudged;
    if (isJudged || !TheLevel().DoesResultCount() || TheLevel().isOtherMusic) return;
    const Achievements reached = collection->Check(activity);
    AnnounceLater(reached);
    unannouncedCoins += Pay(reached);
}

void AchievementMemory::CheckBeforeResult(const std::shared_ptr<MatchRecorder>& play) {
    if (!collection) collection = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection");
    if (!collection) return;
    if (play->isWin) Check(FinishedGameActivity(play));
    else Check(LostGameActivity(play));
    play->isJudged = true;
    for (const auto& event : GameActivityCenter::Instance().Take<ActionEventActivity>()) Check(*event);
}

Achievements AchievementMemory::TakeUnannounced() { return std::exchange(unannounced, {}); }

void AchievementMemory::AnnounceLater(const Achievements& reached) {
    std::ranges::copy(reached, std::back_inserter(unannounced));
}

// ---- paying

// Coins are paid immediately, without a popup that the player would have to close after each song.
int AchievementMemory::Pay(const Achievements& reached) {
    if (GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED < 1) return 0;
    int coins = 0;
    Rewards things;
    for (const AchievementPtr& achievement : reached) {
        for (const auto& reward : achievement->rewards) {
            if (reward->rewardType == RewardType::GET_COIN) coins += reward->num;
            else things.push_back(reward);
        }
    }
    PlayerDataStore::AddCoins(coins);
    if (!things.empty()) PayLater(things);
    return coins;
}

// Saves these rewards as owed. They are given once the hub is open, and shown there one after the other.
void AchievementMemory::PayLater(const Rewards& rewards) {
    for (const auto& reward : rewards) RewardSystem::ins->StoreForLater(*reward);
    owed.insert(owed.end(), rewards.begin(), rewards.end());
    paying.Stop();
    paying = StartRoutine(PayRoutine());
}

static bool IsFreeInHub() { // whether the hub is open, and nothing covers it
    return The<Scenes>().ActiveName() == SceneController::SCENE_MODE_SELECT() && !LoadingScreen::IsShown() &&
           !Shade::IsUp();
}

// Waits for the hub. On the result screen, the popups would appear just when the player wants to press a button.
Routine AchievementMemory::PayRoutine() {
    co_yield Until{IsFreeInHub};
    RewardSystem::ins->GiveStored(std::exchange(owed, {}));
}

}
