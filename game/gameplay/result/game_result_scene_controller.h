#pragma once
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/ui/flow/scene_controller.h"

namespace turnsong {

// Runs the scene that follows a song: shows the result, and leads to the next song, a replay or the menu.
class GameResultSceneController : public SceneController {
public:
    static inline Ref<GameResultSceneController> ins;

    // ---- set in the scene
    Ref<Object> gGameResult; // with the result screen
    Ref<GameOverController> gGameOver;
    Ref<Object> gWeekClear;
    // Offers before the replay of a lost run; their controls go on with AllowActiveScene.
    Ref<Object> itemBoostUseAutoPopup, itemGhostTappingBoostUseAutoPopup, itemLuckyStarBoostUseAutoPopup;

    bool isReplayPress = false;                                        // a replay has begun: there is no second one
    bool IsLeaving() const { return isReplayPress || isLoadingScene; } // further presses do nothing

    virtual void PresentResult(); // and tells the achievements of the run
    void ShowResultScreen();
    void ShowGameOverScreen(Ref<Animator>);
    void ShowWeekClearScreen();
    void ShowBoostItemAutoUse(BoostState::BoostType);

    void OnBtnHomeClick();
    void OnBtnNextClick();
    void OnBtnClearWeekClick();
    void OnBtnReplayClick();

    virtual void NextLevel();          // or to the menu, when there is no next song
    virtual void StartLoadNextLevel(); // the game's scene, ahead
    void ReplayLevel();
    void AllowActiveScene() override;

protected:
    void Wake() override;
    void Start() override;

private:
    static std::string GetReturnSceneName();
    Routine ReturnToMenuRoutine();
    Routine ReplayRoutine();
    Routine ReplayAfterAdRoutine();
    void NextLevelCorFinish();

    FIELDS(GameResultSceneController, SceneController, gGameResult, gGameOver, gWeekClear, itemBoostUseAutoPopup,
           itemGhostTappingBoostUseAutoPopup, itemLuckyStarBoostUseAutoPopup)
    OPERATIONS(ShowResultScreen, ShowGameOverScreen, OnBtnHomeClick, OnBtnNextClick, OnBtnClearWeekClick,
               OnBtnReplayClick)
};

}
