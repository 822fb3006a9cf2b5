#pragma once
#include "engine/ui/controls.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/run/run_display.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

class GameOverController;
class SongSceneController;

// The HUD over the lanes: score, countdown, pause, and the panels at the end of a run.
class GameUI : public RunDisplay {
public:
    // ---- set in the scene
    Ref<Label> textInfo;                      // singer, song, score and more
    std::vector<Ref<Object>> listStartGame;   // shown while playing: health, time, buttons
    std::vector<Ref<Object>> listAfterLesson; // parts of listStartGame that the tutorial hides
    Ref<IntroData> gStartGameCountDown;       // the default countdown, if the stage has none of its own
    Ref<Object> gButtonSkip;                  // skips the stage's animations before and after the song
    Ref<Object> gButtonSkipTutorial, buttonPause;
    Ref<GameOverController> gGameOver;
    Ref<Object> gReplayScreen, gReplayAutoScreen; // offer a revival; the second begins its ad by itself
    Ref<Object> gGameResult, gWeekClear;

    void UpdateScoreInfo() override;
    void ApplySetting(); // shows and hides parts, as set by the player
    void StartGameCount() override;
    void StartAnimation() override;
    void EndAnimation() override;
    void HideSkipButton();
    void OnBtnSkipClick();
    void OnBtnSkipTutorialClick(); // asks the player, then ends the tutorial for good

    // ---- the pause; the scene's buttons pass the pause panel to these
    void OnPauseButtonClick(Ref<Object> panel);
    void OnPauseScreenPlayButtonClick(Ref<Object> panel);
    void OnPauseScreenExitButtonClick();

    // ---- the end
    void ShowGameOverScreen(Animator* ofTheStage) override;
    void OnBtnHomeClick();   // called by the game-over panel
    void OnBtnReplayClick(); // called by the game-over panel
    void ShowReplayScreen() override;
    void ShowResultScreen();
    void ShowWeekClearScreen() override;

protected:
    void Wake() override { ApplySetting(); }
    void Start() override;
    void Step() override;
    void Gone() override;

private:
    void Pause(); // clicks the pause button, if it is visible
    void PauseForAbsence();
    void HidePlayParts();
    void ShowFilm(bool isShown);
    void ConfirmAndLeave(void (SongSceneController::*way)());

    Routine countDownRoutine;

    FIELDS(GameUI, RunDisplay, textInfo, listStartGame, listAfterLesson, gStartGameCountDown, gButtonSkip,
           gButtonSkipTutorial, buttonPause, gGameOver, gReplayScreen, gReplayAutoScreen, gGameResult, gWeekClear)
    OPERATIONS(OnPauseButtonClick, OnPauseScreenPlayButtonClick, OnPauseScreenExitButtonClick, OnBtnHomeClick,
               OnBtnReplayClick, ShowResultScreen, HideSkipButton, OnBtnSkipClick, OnBtnSkipTutorialClick)
};

// On the pause panel, restarts the song. From the second song of a story week on, it restarts the week instead, but
// asks first, because the player would lose the songs that they have sung. On the game-over panel, it only chooses
// which of the two buttons is visible.
class PauseGameUI : public Component {
public:
    Ref<Object> btnReplay, btnReplayWeek; // the first restarts the song, the second the week; one of them is shown

    void OnBtnReplayClick();

protected:
    void Enable() override;

private:
    void Replay();

    FIELDS(PauseGameUI, Component, btnReplay, btnReplayWeek)
    OPERATIONS(OnBtnReplayClick)
};

}
