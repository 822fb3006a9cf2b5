#include "game/gameplay/result/game_result_scene_controller.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/random_util.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/play_activities.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/flow/next_song.h"
#include "game/ui/loading/loading_screen.h"

namespace turnsong {

constexpr float turnTime = 1; // seconds behind the loading screen while the device is turned

void GameResultSceneController::Wake() {
    SceneController::Wake();
    ins = this;
}

void GameResultSceneController::Start() {
    SceneController::Start();
    PresentResult();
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

void GameResultSceneController::ShowWeekClearScreen() {
    Switch(gWeekClear, true);
    Switch(gGameResult, false);
}

void GameResultSceneController::ShowBoostItemAutoUse(BoostState::BoostType boost) {
    if (boost == BoostState::Health) Switch(itemBoostUseAutoPopup, true);
    if (boost == BoostState::GhostTap) Switch(itemGhostTappingBoostUseAutoPopup, true);
    if (boost == BoostState::LuckyStar) Switch(itemLuckyStarBoostUseAutoPopup, true);
}

// ---- to the next song

void GameResultSceneController::OnBtnNextClick() {
    if (TheLevel().IsClearWeek()) ShowWeekClearScreen();
    else NextLevel();
}

void GameResultSceneController::OnBtnClearWeekClick() {
    TheLevel().ClearWeek();
    NextLevel();
}

void GameResultSceneController::NextLevel() {
    if (IsLeaving()) return;
    AudioManager2::Instance().PlaySFX("confirmMenu");
    const bool isCharacterTest =
        TheLevel().gameMode == GameMode::CharacterTest || TheLevel().gameMode == GameMode::CharacterTestV2;
    const SongPtr next = isCharacterTest ? nullptr : TheLevel().NextSong();
    if (!next) return OnBtnHomeClick();
    StartRoutine(LoadSongSceneRoutine(PrepareNextSong(next, GameMode::FreePlay)));
}

// ---- to the menu

void GameResultSceneController::OnBtnHomeClick() { StartRoutine(ReturnToMenuRoutine()); }

std::string GameResultSceneController::GetReturnSceneName() {
    switch (TheLevel().gameMode) {
    case GameMode::FreePlay:
    case GameMode::FreePlayNoteUp: return SCENE_LEVEL_SELECT();
    case GameMode::EventMode: return SCENE_EVENT_REGULAR;
    case GameMode::PlinkaroFreePlay: return SCENE_LEVEL_SELECT_PLINKARO;
    case GameMode::FreePlayShottingGame: return SCENE_LEVEL_SELECT_SHOTTING_GAME;
    case GameMode::CharacterTest: return SCENE_LEVEL_SELECT_CHARACTER_TEST();
    case GameMode::TwoZorbel: return SCENE_LEVEL_SELECT_TWO_ZORBEL();
    case GameMode::CharacterTestV2: return SCENE_LEVEL_SELECT_CHARACTER_TEST_V2;
    default: return SCENE_MODE_SELECT();
    }
}

Routine GameResultSceneController::ReturnToMenuRoutine() {
    if (std::exchange(isLoadingScene, true)) co_return;
    AudioManager2::Instance().StopBGM();
    SceneLoadingIcon::Instance().StartLoading();
    co_yield WaitSeconds(SceneLoadingIcon::Instance().animTime);
    const std::string scene = GetReturnSceneName();
    switch (TheLevel().gameMode) {
    case GameMode::PlinkaroFreePlay:
    case GameMode::FreePlayShottingGame:
    case GameMode::CharacterTest:
    case GameMode::Food:
    case GameMode::CharacterTestV2: TheLevel().eventId.clear(); break;
    default: break;
    }
    AdsManager::ShowAdsThen(true, {this, [this, scene] { ChangeScene(scene); }});
}

// ---- the same song again

void GameResultSceneController::StartLoadNextLevel() {
    if (!nextSceneLoad) LoadAhead(TheLevel().GetSceneGameName());
}

void GameResultSceneController::OnBtnReplayClick() {
    if (IsLeaving()) return;
    isReplayPress = true;
    StartRoutine(ReplayRoutine());
}

Routine GameResultSceneController::ReplayRoutine() {
    SceneLoadingIcon::Instance().StartLoading();
    StartLoadNextLevel();
    co_yield WaitSeconds(SceneLoadingIcon::Instance().animTime);
    ReplayLevel();
}

void GameResultSceneController::ReplayLevel() {
    StartRoutine(TheLevel().ReplaySong() ? ReplayAfterAdRoutine() : ReturnToMenuRoutine());
}

Routine GameResultSceneController::ReplayAfterAdRoutine() {
    SceneLoading::Instance().StartLoading();
    co_yield WaitSeconds(GameConfig::ANIM_TIME);
    AudioManager2::Instance().StopBGM();
    AdsManager::ShowAdsThen(true, {this, [this] { NextLevelCorFinish(); }});
}

// Who lost and tries again is offered help, if there is any.
void GameResultSceneController::NextLevelCorFinish() {
    std::vector<BoostState::BoostType> boosts;
    if (!DataTransaction::Instance().IsWin() && isReplayPress) {
        if (itemBoostUseAutoPopup && !BoostState::isHealthBoostActive) boosts.push_back(BoostState::Health);
        if (itemGhostTappingBoostUseAutoPopup && TheLevel().HasGhostTappingItem() && !BoostState::isGhostTapActive) {
            boosts.push_back(BoostState::GhostTap);
        }
        if (itemLuckyStarBoostUseAutoPopup && TheLevel().HasLuckyStarBoostItem() && !BoostState::isLuckyStarActive) {
            boosts.push_back(BoostState::LuckyStar);
        }
    }
    if (boosts.empty()) return AllowActiveScene();
    LoadingScreen::Hide();
    ShowBoostItemAutoUse(RandomUtil::PickRandom(boosts));
}

void GameResultSceneController::AllowActiveScene() {
    const bool isLandscape =
        TheLevel().gameMode == GameMode::FreePlayLandscape || TheLevel().gameMode == GameMode::FreePlayNoteUpLandscape;
    if (!isLandscape || !nextSceneLoad) return ActivateLoadedScene();
    SetScreenOrientation(nextSceneLoad->name);
    SceneLoading::Instance().StartLoading();
    Delayed(this, turnTime, [this] { ActivateLoadedScene(); });
}

REGISTER(GameResultSceneController)

}
