#pragma once
#include "engine/ui/controls.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/run/run_display.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

class GameOverController;
class SongSceneController;

// What the player sees over the lanes: score, count-down, pause, and the panels at the end of a run.
class GameUI : public RunDisplay {
public:
    // ---- set in the scene
    Ref<Label> textInfo;                      // singer, song, score and more
    std::vector<Ref<Object>> listStartGame;   // shown while playing: health, time, buttons
    std::vector<Ref<Object>> listAfterLesson; // of them; who learns has enough to look at
    Ref<IntroData> gStartGameCountDown;       // where the stage has none of its own
    Ref<Object> gButtonSkip;                  // of what the stage shows before and after the song
    Ref<Object> gButtonSkipTutorial, buttonPause;
    Ref<GameOverController> gGameOver;
    Ref<Object> gReplayScreen, gReplayAutoScreen; // offer a revival; the second begins its ad by itself
    Ref<Object> gGameResult, gWeekClear;

    void UpdateScoreInfo() override;
    void ApplySetting(); // what of it is shown
    void StartGameCount() override;
    void StartAnimation() override;
    void EndAnimation() override;
    void HideSkipButton();
    void OnBtnSkipClick();
    void OnBtnSkipTutorialClick(); // who knows how to play leaves the lesson for good

    // ---- the pause; the panel is given by the scene
    void OnPauseButtonClick(Ref<Object> panel);
    void OnPauseScreenPlayButtonClick(Ref<Object> panel);
    void OnPauseScreenExitButtonClick();

    // ---- the end
    void ShowGameOverScreen(Animator* ofTheStage) override;
    void OnBtnHomeClick(); // both on the game-over panel
    void OnBtnReplayClick();
    void ShowReplayScreen() override;
    void ShowResultScreen();
    void ShowWeekClearScreen() override;

protected:
    void Wake() override { ApplySetting(); }
    void Start() override;
    void Step() override;
    void Gone() override;

private:
    void Pause(); // as its button does, while there is one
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

// On the pause panel: begins the song again, or in the story its week. Who would lose songs by that is asked first. Where
// a song is lost, it only chooses the button.
class PauseGameUI : public Component {
public:
    Ref<Object> btnReplay, btnReplayWeek; // the one that says what will happen is shown

    void OnBtnReplayClick();

protected:
    void Enable() override;

private:
    void Replay();

    FIELDS(PauseGameUI, Component, btnReplay, btnReplayWeek)
    OPERATIONS(OnBtnReplayClick)
};

}
