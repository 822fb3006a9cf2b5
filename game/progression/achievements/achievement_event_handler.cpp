#include "game/progression/achievements/achievement_event_handler.h"
#include "engine/base/register.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"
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

// Coins come in one heap: each reward is shown by itself, and the player has to close it.
static Rewards RewardsOf(const Achievements& achievements) {
    const auto coins = std::make_shared<RewardData>("coins", RewardType::GET_COIN, 0);
    coins->title = achievements.size() == 1 ? achievements.front()->title : "For what you have achieved";
    Rewards rewards;
    for (const AchievementPtr& achievement : achievements) {
        for (const auto& reward : achievement->rewards) {
            if (reward->rewardType != RewardType::GET_COIN) {
                rewards.push_back(reward);
                continue;
            }
            if (reward->num >= coins->num) coins->icon = reward->icon;
            coins->num += reward->num;
        }
    }
    if (coins->num > 0) rewards.insert(rewards.begin(), coins);
    return rewards;
}

void AchievementEventHandler::Handle(const GameActivity& activity) {
    if (!TheLevel().IsPlayedInEarnest() || TheLevel().isOtherMusic) return;
    const Achievements reached = achievementCollection->Check(activity);
    achievementNotificationController->Show(reached);
    if (GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED < 1) return;
    const Rewards rewards = RewardsOf(reached);
    if (!rewards.empty()) AchievementMemory::Instance().PayLater(rewards);
}

// ---- paying

void AchievementMemory::PayLater(const Rewards& rewards) {
    for (const auto& reward : rewards) RewardSystem::ins->Owe(*reward);
    StartRoutine(PayRoutine(rewards));
}

static bool IsPlayerFree() { // to look at what he gets
    return !IsSongScene(The<Scenes>().ActiveName()) && !LoadingScreen::IsShown() && !Shade::IsUp();
}

Routine AchievementMemory::PayRoutine(Rewards rewards) {
    co_yield WaitSeconds(timeToReward);
    co_yield Until{IsPlayerFree};
    for (const auto& reward : rewards) RewardSystem::ins->HandOver(*reward);
}

}
