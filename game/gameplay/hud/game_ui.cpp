#include "game/gameplay/hud/game_ui.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/core/text_utils.h"
#include "game/cosmetics/skills.h"
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/hud/replay_game.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/music_time_bar.h"
#include "game/gameplay/run/tutorial_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/fps_counter.h"

namespace turnsong {

void GameUI::Start() {
    object->game->onResume.Add(this, [this] { PauseForAbsence(); });
}

void GameUI::Step() {
    ToastManager::areNotesFalling = GameController::THIS && TheRun().isPlaying() && The<Clock>().scale > 0;
    if (The<Input>().IsPressed(Key::Back)) Pause();
    if (The<Input>().hasLostFocus) PauseForAbsence();
    // The click that brings the window back to the front mustn't also press a button, such as "From the start", or
    // "Home" while a revival is possible.
    const bool isLost = GameController::THIS && TheRun().gameState == GameState::GAME_OVER;
    The<Input>().ignoresFocusClick = isLost || The<Clock>().scale == 0;
}

void GameUI::Gone() { ToastManager::areNotesFalling = The<Input>().ignoresFocusClick = false; }

// ---- what is shown while playing

void GameUI::UpdateScoreInfo() {
    if (!textInfo || !GameController::THIS) return;
    const SongPtr chosen = TheLevel().GetCurrentSong();
    // `heard` is the song whose music plays, which the player can choose. It is null until the stage is loaded.
    const auto& heard = TheRun().musicController->currentSong;
    const Song* song = heard ? heard.get() : chosen.get();
    if (!song) return;
    const char* line = "{3} | {4} | Speed:x{5:0.#}{6}Score:{0} | Misses:{1} | Accuracy:{2}% | Rating:{7}";
    if (TheLevel().isBotPlay) line = "BOT PLAY\n{3} | {4} | Speed:x{5:0.#}";
    else if (ModeOf(TheLevel().gameMode).isCharacterTest)
        line = "{4} | Speed:x{5:0.#}\n Score:{0} | Accuracy:{2}% | Rating:{7}"; // these modes have no misses
    else if (TheLevel().gameMode == GameMode::Food)
        line = "{4} | Speed:x{5:0.#}\n Score:{0} | Misses:{1} | Accuracy:{2}% | Rating:{7}";
    else if (TheLevel().IsPracticeMode()) line = "PRACTICE MODE\n{3} | {4} | Speed:x{5:0.#}";

    const GameController& run = TheRun();
    const bool isAutoPlay = run.IsAutoPlaying() && !TheLevel().isBotPlay && !TheLevel().IsPracticeMode();
    textInfo->text =
        (isAutoPlay ? "<color=#00ff00>" + Translate("AUTO PLAY") + "</color>\n" : "") +
        Format(Translate(line), TextUtils::FormatThousands(TheLevel().currentScore + run.score), run.missCount,
               run.GetAccuracy(), Translate(song->singer), song->songName, run.GetSpeedRate(),
               TheLevel().gameMode == GameMode::FreePlayLandscape ? " | " : "\n", run.GetRatingFC());
}

void GameUI::ApplySetting() {
    for (const auto& part : listStartGame)
        if (part) {
            const bool isTimeHidden = part->Get<MusicTimeBar>() && !SettingController::IsShowSongLengthStatus();
            const bool isHealthHidden = part->Get<HealthBar>() && !SettingController::IsShowHUD();
            part->SetActive(!isTimeHidden && !isHealthHidden);
        }
    const bool isDuel = GameController::THIS && TheRun().isTwoZorbelMode;
    if (PlayerDataStore::IsFirstTutorialPlay) Switch(buttonPause, false); // a new player has no menu to go back to
    if (textInfo) textInfo->object->SetActive(SettingController::IsShowHUD() && !isDuel);
    if (TutorialController::IsTutorialRun())
        for (const auto& part : listAfterLesson) Switch(part, false);
    if (FpsCounter::ins) FpsCounter::ins->ShowFPS(SettingController::IsShowFPSStatus());
}

void GameUI::HidePlayParts() {
    for (const auto& part : listStartGame) Switch(part, false);
    for (const ReceptorRow& row : TheRun().rows) Switch(row.area, false);
}

// The stage's video keeps playing while it is hidden.
void GameUI::ShowFilm(bool isShown) {
    const auto& stage = TheRun().mapData;
    if (!stage || !stage->videoPlayer) return;
    for (Drawable* picture : stage->videoPlayer->object->GetAllBelow<Drawable>(true)) picture->isVisible = isShown;
}

void GameUI::StartAnimation() {
    Switch(gButtonSkip, true);
    Switch(gButtonSkipTutorial, false); // only one skip button at a time
    HidePlayParts();
    ShowFilm(false);
}

void GameUI::EndAnimation() {
    Switch(gButtonSkip, false);
    Switch(gButtonSkipTutorial, TutorialController::IsTutorialRun());
    ApplySetting();
    ShowFilm(true);
    AdsManager::hideBannerView(false);
}

void GameUI::HideSkipButton() { Switch(gButtonSkip, false); }
void GameUI::OnBtnSkipClick() { TheRun().SkipAnimation(); }

// Ends the pause that OnPauseButtonClick has begun.
static void ResumeRun() {
    The<Clock>().scale = TheRun().gameSpeed;
    TheRun().ResumeGame();
}

void GameUI::OnBtnSkipTutorialClick() {
    if (TheRun().IsLeaving()) return;
    OnPauseButtonClick(nullptr);
    const auto skip = [this] {
        TutorialController::Finish();
        OnPauseScreenExitButtonClick();
    };
    CommonPopup::ins->AskBeforeLoss(Translate("Skip the lesson?"), {this, skip}, {this, ResumeRun});
}

// ---- the countdown

// A countdown that belongs to the stage, or that the player has chosen, is an object in the world. It isn't attached to
// the stage, which moves with the view, and whose animations are still paused during the countdown after a pause.
void GameUI::StartGameCount() {
    countDownRoutine.Stop();
    const float beat = 60.0f / float(TheRun().musicController->bpm);
    const auto& stage = TheRun().mapData;
    if (!stage || !stage->introAsset) {
        if (!gStartGameCountDown) return;
        gStartGameCountDown->object->SetActive(true);
        countDownRoutine = gStartGameCountDown->Begin(beat);
        return;
    }
    Object& original = *stage->introAsset->object;
    if (original.parent) original.SetParent(TheRun().object, false);
    else stage->introAsset = Instantiate(original, TheRun().object)->Get<IntroData>();
    IntroData& own = *stage->introAsset;
    own.object->SetWorldPosition({});
    own.object->SetActive(true);
    countDownRoutine = own.Begin(beat);
}

// ---- the pause

static bool IsEnding() { return TheRun().IsOver() || TheRun().IsLeaving(); }

void GameUI::Pause() {
    if (buttonPause && buttonPause->IsActiveInTree()) buttonPause->Need<Button>().Click();
}

// Pauses the song when the player has switched to another window or app, so that they don't come back to falling notes.
// If they left during loading or a dialogue, the song is paused as soon as it begins. Ads and questions pause and
// resume the song themselves.
void GameUI::PauseForAbsence() {
    const bool isOn =
        GameController::THIS && TheRun().hasStarted && !IsEnding() && TheRun().gameState != GameState::PAUSE;
    const bool isAsked = CommonPopup::ins && CommonPopup::ins->container->IsActive();
    if (isOn && !isAsked && The<Clock>().scale > 0) Pause();
}

void GameUI::OnPauseButtonClick(Ref<Object> panel) {
    if (IsEnding()) return;
    Switch(panel, true);
    TheRun().PauseGame();
    AdsManager::showBannerView(false);
    The<Clock>().scale = 0;
}

void GameUI::OnPauseScreenPlayButtonClick(Ref<Object> panel) {
    if (TheRun().IsLeaving()) return;
    Switch(panel, false);
    AdsManager::ShowAdsThen(true, {this, ResumeRun}); // the game stays paused during the question before an ad
    AdsManager::hideBannerView(false);
}

void GameUI::OnPauseScreenExitButtonClick() {
    The<Clock>().scale = 1;
    TheRun().GoToHome();
}

void PauseGameUI::Enable() {
    Switch(btnReplay, !TheLevel().IsAfterFirstSongOfWeek());
    Switch(btnReplayWeek, TheLevel().IsAfterFirstSongOfWeek());
}

void PauseGameUI::OnBtnReplayClick() {
    if (!TheLevel().IsAfterFirstSongOfWeek()) return Replay();
    const char* question = "What you have sung of this week so far is lost. Begin the week again?";
    CommonPopup::ins->AskBeforeLoss(Translate(question), {this, [this] { Replay(); }});
}

void PauseGameUI::Replay() {
    The<Clock>().scale = 1;
    AudioManager2::Instance().StopBGM();
    TheRun().LeaveAfter(GameConfig::ANIM_TIME, &SongSceneController::ReplayLevel);
}

// ---- the end

void GameUI::ShowGameOverScreen(Animator* ofTheStage) {
    if (!gGameOver) return TheRun().CheckAndShowRevivalPopup();
    const auto& stage = TheRun().mapData;
    gGameOver->animator = ofTheStage;
    if (ofTheStage) ofTheStage->object->SetActive(true);
    else if (stage && stage->myPlayer) gGameOver->charPosStart = stage->myPlayer->object->WorldPosition();
    for (const auto& other : {gReplayAutoScreen, gReplayScreen, gButtonSkip}) Switch(other, false);
    for (const auto& part : listStartGame)
        if (!textInfo || part != textInfo->object) Switch(part, false);
    gGameOver->object->SetActive(true);
}

// No result screen follows, so the run is reported to the achievements here. Achievements that it unlocks are shown in
// the hub, or on the next result screen.
void GameUI::OnBtnHomeClick() {
    if (!TheRun().IsLeaving()) TheRun().PushLostMatchActivity();
    ConfirmAndLeave(&SongSceneController::GoToHome);
}

// Goes through the result scene, which offers a boost before a lost song is tried again.
void GameUI::OnBtnReplayClick() {
    if (TheRun().IsLeaving()) return;
    DataTransaction::Instance().isReplayWanted = true;
    ConfirmAndLeave(static_cast<void (SongSceneController::*)()>(&GameController::gameOver));
}

void GameUI::ConfirmAndLeave(void (SongSceneController::*way)()) {
    if (TheRun().IsLeaving()) return;
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("gameOverEnd");
    if (gGameOver && gGameOver->animator) gGameOver->animator->SetTrigger("Confirm");
    TheRun().LeaveAfter(GameConfig::ANIM_TIME, way);
}

void GameUI::ShowReplayScreen() {
    if (!gReplayScreen) return TheRun().gameOver();
    if (TheLevel().IsPracticeMode()) return Switch(gReplayScreen, true);
    if (ReplayGame::IsFreeNow()) {
        Switch(gReplayScreen, true);
        if (TheLevel().gameMode != GameMode::Food) PlayerDataStore::IsFreeRevivalUsed = true;
        return;
    }
    const bool isAutomatic =
        gReplayAutoScreen && AdsManager::IsRewardedInterstitialAdReady() && GameConfig::REPLAY_DIALOG_TYPE == 0;
    Switch(isAutomatic ? gReplayAutoScreen : gReplayScreen, true);
}

void GameUI::ShowResultScreen() {
    Switch(gGameResult, true);
    Switch(gButtonSkip, false);
    HidePlayParts();
}

void GameUI::ShowWeekClearScreen() {
    Switch(gWeekClear, true);
    Switch(gGameResult, false);
    AdsManager::ShowAdsThen(false, nullptr);
}

REGISTER(GameUI)
REGISTER(PauseGameUI)

}
