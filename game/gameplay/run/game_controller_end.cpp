// How a run ends: the song is over, or the health is gone.
#include "engine/device/device.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"
#include "engine/store/settings.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/saved_week.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/core/setting_controller.h"
#include "game/cosmetics/skills.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/health_displays.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/gameplay/run/tutorial_controller.h"
#include "game/progression/achievements/achievement_event_handler.h"
#include "game/progression/record/data_transaction.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr float revivalDelay = 0.5f; // seconds until the countdown begins

// ---- the song is over

void GameController::EndSong() {
    DebugLog::Log("Song end. Start bonus time");
    gameState = GameState::PRE_GAME_OVER;
    musicController->PauseMusic();
    for (std::size_t i = 0; i < boxes.size(); ++i) // a shortened song may end within a long note
        if (boxes[i]) EndTouch(*boxes[i]);
    const Settings::Group together(The<Settings>()); // the high score is never saved without what the song earns
    TheLevel().AddScore(score, true);
    SavedWeek::Save();
    if (TutorialController::IsTutorialRun()) TutorialController::Finish();
    if (!EndFirstTutorial(mapData->listEndAnimation, "maps/TutorialWinDialogCanvas") && MayAdviseOnLatency()) {
        PlayerDataStore::SetLatencyDialogShown(true);
        AddDialog(mapData->listEndAnimation, "maps/TutorialAdjustLatencyAudioCanvas");
    }
    if (!isLeavingToHome) KeepWin();
    ShowThen(mapData->listEndAnimation, [this] { FinishSongAndWin(); });
}

// The player's first run ever, won or lost, ends with a dialogue and leads home.
bool GameController::EndFirstTutorial(StageShow::Objects& shown, const char* dialog) {
    if (!std::exchange(PlayerDataStore::IsFirstTutorialPlay, false)) return false;
    AddDialog(shown, dialog);
    return isLeavingToHome = true;
}

// Wireless sound is delayed, so the player is told once how to adjust the notes to it.
bool GameController::MayAdviseOnLatency() const {
    return !SettingController::OutputInUse().empty() && !PlayerDataStore::IsLatencyDialogShown() &&
           !TheLevel().IsTutorialSong() && TheLevel().CanShowRecommendAdjustLatencyAudioDialog();
}

void GameController::AddDialog(StageShow::Objects& shown, const char* path) {
    if (const auto dialog = The<Resources>().Find<Template>(path))
        shown.push_back(Instantiate(*dialog->object, mapData->object));
}

// Plays the stage's animations after a won or lost song, then stops the background music and calls `next`. Calls it
// immediately if there are none.
void GameController::ShowThen(const StageShow::Objects& objects, std::function<void()> next) {
    const auto finish = [next = std::move(next)] {
        AudioManager2::Instance().StopBGM(); // the stage may also have started some during the song
        next();
    };
    FocusCharacter(nullptr);
    if (objects.empty()) return finish();
    AdsManager::showBannerView(false);
    if (gameUI) gameUI->StartAnimation();
    AudioManager2::Instance().PlayBGMusicTemp(mapData->backgroundMusicEnd);
    show.Begin(*this, objects, GameConfig::ANIM_TIME, finish);
}

void GameController::FinishSongAndWin() {
    // This music continues in the result scene.
    if (mapData->musicInst) AudioManager2::Instance().PlayBGMusicTemp(mapData->musicInst);
    AdsManager::showBannerView(false);
    WinGame();
}

// The player's own music, or the part of the song that they chose, may end before their first note. Then the run is
// lost.
GameResultType GameController::ResultOfSong() const {
    const bool hadNothingToSing = TheLevel().IsCut() && TotalNote() == 0;
    return hadNothingToSing ? GameResultType::LOSE : GameResultType::WIN;
}

void GameController::KeepWin() {
    WriteMatchResult(ResultOfSong());
    AchievementMemory::Instance().CheckBeforeResult(matchRecorder);
}

void GameController::WinGame() { GoToResultScreen(ResultOfSong()); }

void GameController::GoToResultScreen(GameResultType result) {
    if (isLeavingToHome) return LoadScene(SCENE_HOME);
    // KeepWin may have written the result already.
    if (DataTransaction::Instance().matchRecorder != matchRecorder) WriteMatchResult(result);
    LoadScene(SCENE_GAME_RESULT());
}

// ---- the health is gone

void GameController::PreGameOver() {
    if (TutorialController::IsTutorialRun() || IsOver()) return;
    DebugLog::Log("PreGameOver");
    gameState = GameState::GAME_OVER;
    musicController->PauseMusic();
    PauseFilms();
    AnalyticsEventHub::GameEvents.OnLevelFail(ProgressionName(), score);
    The<Device>().Vibrate();
    if (!PreGameOverController::ins) return StartLoseSequence();
    Delayed(this, float(The<Clock>().delta),
            [this] { PreGameOverController::ins->Show([this] { StartLoseSequence(); }); });
}

void GameController::StartLoseSequence() {
    if (healthBar) healthBar->UpdateBar();
    EndFirstTutorial(mapData->listLoseAnimation, "maps/TutorialLoseDialogCanvas");
    ShowThen(mapData->listLoseAnimation, [this] { ShowGameOverScreen(); });
}

void GameController::ShowGameOverScreen() {
    if (isLeavingToHome) return LoadScene(SCENE_HOME);
    if (gameUI && show.IsSkipped()) gameUI->EndAnimation(); // shows the score again
    DebugLog::Log("GameOver");
    gameState = GameState::GAME_OVER;
    FocusCharacter(nullptr);
    AdsManager::showBannerView(false);
    if (gameUI) gameUI->ShowGameOverScreen(mapData->animCustomGameOver.Get());
    else CheckAndShowRevivalPopup();
}

void GameController::CheckAndShowRevivalPopup() {
    const bool mayRevive = TheLevel().IsPracticeMode() || TheLevel().numRevival < GameConfig::NUMBER_REVIVAL_TIME;
    if (mayRevive && gameUI) gameUI->ShowReplayScreen();
    else gameOver();
}

void GameController::Revival(bool halfHealth) {
    if (gameState != GameState::GAME_OVER) return;
    ++TheLevel().numRevival;
    if (healthBar) healthBar->SetPlayerHealth(halfHealth ? healthBar->MAX_HEALTH / 2 : healthBar->MAX_HEALTH);
    if (PlayerHealth2::ins) PlayerHealth2::ins->RecoverFull();
    GoOnAfterRollBack();
}

void GameController::ResumeGameAndGetReward() {
    if (gameState != GameState::PAUSE) return;
    if (LuckyItemManager::ins) LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
    canTouchedNote = true;
    GoOnAfterRollBack();
}

void GameController::GoOnAfterRollBack() {
    gameState = GameState::PREPARING;
    RollBack(GameConfig::TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
    Delayed(this, revivalDelay, [this] {
        if (gameState == GameState::PREPARING) startGame();
    });
}

void GameController::gameOver() {
    TheLevel().AddScore(score, false);
    if (TheLevel().IsStoryMode()) SavedWeek::Forget();
    GoToResultScreen(GameResultType::LOSE);
}

}
