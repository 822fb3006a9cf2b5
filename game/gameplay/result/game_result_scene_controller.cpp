#include "game/gameplay/result/game_result_scene_controller.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/catalogue/level_controller.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/random_util.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/mode_select_controller.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/play_activities.h"
#include "game/ui/loading/loading_screen.h"

namespace turnsong {

constexpr float turnTime = 1; // seconds for the screen to rotate, hidden by the loading screen

void GameResultSceneController::Start() {
    SceneController::Start();
    PresentResult();
    if (std::exchange(DataTransaction::Instance().isReplayWanted, false)) OnBtnReplayClick();
}

// ---- panels

void GameResultSceneController::PresentResult() {
    DataTransaction& data = DataTransaction::Instance();
    if (data.IsDefault()) data.InitDataForTestCase();
    ShowResultScreen();
    if (data.IsWin())
        GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedGameActivity>(data.matchRecorder));
    else GameActivityCenter::Instance().PushActivity(std::make_shared<LostGameActivity>(data.matchRecorder));
}

void GameResultSceneController::ShowResultScreen() { Switch(gGameResult, true); }

void GameResultSceneController::ShowGameOverScreen(Ref<Animator> animator) {
    if (animator) {
        gGameOver->animator = animator;
        animator->object->SetActive(true);
    }
    gGameOver->object->SetActive(true);
}

// The winter panel advertises singers whom the player can still unlock, so it is shown only if there are any.
void GameResultSceneController::ShowWeekClearScreen() {
    // The player has left the result. Achievements that weren't shown yet are announced later.
    if (auto* news = The<Game>().Find<AchievementNotificationController>()) news->Hide();
    const bool isWinter = GameConfig::EVENT_XMAS > 0 && gWeekClearXmas && TheLevel().currentWeek > 0 &&
                          !Wardrobe::Instance().GetUnlockableCharacters("").empty();
    Switch(isWinter ? gWeekClearXmas : gWeekClear, true);
    Switch(gGameResult, false);
}

void GameResultSceneController::ShowBoostItemAutoUse(BoostState::BoostType boost) {
    const Ref<Object>& offer = boost == BoostState::Health     ? itemBoostUseAutoPopup
                               : boost == BoostState::GhostTap ? itemGhostTappingBoostUseAutoPopup
                                                               : itemLuckyStarBoostUseAutoPopup;
    Switch(offer, true);
}

// ---- the way out

bool GameResultSceneController::ShowWeekClearPanel() {
    ShowWeekClearScreen();
    return true;
}

void GameResultSceneController::NextLevel() {
    const DataTransaction& data = DataTransaction::Instance();
    if (!IsLeaving() && data.IsWin()) {
        // TheLevel's score is that of the whole week.
        const int score = data.matchRecorder ? data.matchRecorder->score : 0;
        AnalyticsEventHub::GameEvents.OnLevelComplete(ProgressionName(), score);
    }
    SongSceneController::NextLevel();
}

// After a week was won, shows the next week. After the last one, shows the hub, whose backdrop changes from night to
// day at the end of the story.
void GameResultSceneController::GoToHome() {
    LevelController& level = TheLevel();
    const bool isWeekWon = DataTransaction::Instance().IsWin() && level.IsClearWeek() && !level.isTryWeek;
    if (isWeekWon && !IsLeaving()) {
        const int next = LevelController::GetNextWeekCanUnlock(level.currentWeek);
        level.currentWeek = std::max(next, 0); // 0: the story's page chooses the week
        if (next < 0) {
            ForgetSubScreen(GetReturnSceneName());
            ModeSelectController::pageToReopen.clear();
        }
    }
    SongSceneController::GoToHome();
}

void GameResultSceneController::OnBtnReplayClick() {
    if (IsLeaving()) return;
    SceneLoadingIcon::Instance().StartLoading();
    StartLoadNextLevel();
    LeaveAfter(SceneLoadingIcon::Instance().animTime, &SongSceneController::ReplayLevel);
}

// Offers a boost, if there is one, before a lost song is replayed.
void GameResultSceneController::EnterNextLevel() {
    const bool isWin = DataTransaction::Instance().IsWin();
    DebugLog::Log("NextLevelCorFinish :: isWin = {} -- isReplayPress = True", isWin ? "True" : "False");
    std::vector<BoostState::BoostType> boosts;
    const auto offer = [&](bool hasPopup, BoostState::BoostType boost) {
        if (hasPopup && BoostState::IsUsable(boost) && !BoostState::Flag(boost)) boosts.push_back(boost);
    };
    if (!isWin) {
        offer(bool(itemBoostUseAutoPopup), BoostState::Health);
        offer(bool(itemGhostTappingBoostUseAutoPopup), BoostState::GhostTap);
        offer(bool(itemLuckyStarBoostUseAutoPopup), BoostState::LuckyStar);
    }
    if (boosts.empty()) return AllowActiveScene();
    LoadingScreen::Hide();
    ShowBoostItemAutoUse(RandomUtil::PickRandom(boosts));
}

void GameResultSceneController::AllowActiveScene() {
    if (!TheLevel().IsPCMode() || !nextSceneLoad) return ActivateLoadedScene();
    SceneLoading::Instance().StartLoading();
    SetScreenOrientation(nextSceneLoad->name);
    Delayed(this, turnTime, [this] { ActivateLoadedScene(); });
}

REGISTER(GameResultSceneController)

}
