#pragma once
#include "game/core/singleton.h"
#include "game/flow/song_scene_controller.h"
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/rules/boost_state.h"

namespace turnsong {

// Runs the scene that follows a song: shows the result, and leads to the next song, a replay or the menu.
class GameResultSceneController : public TheOne<GameResultSceneController, SongSceneController> {
public:
    // ---- set in the scene
    Ref<Object> gGameResult;
    Ref<GameOverController> gGameOver;
    Ref<Object> gWeekClear, gWeekClearXmas; // panels for a cleared week; the second is for winter, and may be missing
    // Popups that offer a boost before a lost song is replayed. Their buttons call AllowActiveScene, which starts the
    // song.
    Ref<Object> itemBoostUseAutoPopup, itemGhostTappingBoostUseAutoPopup, itemLuckyStarBoostUseAutoPopup;

    virtual void PresentResult(); // shows the result, and reports the run to the achievements
    void ShowResultScreen();
    void ShowGameOverScreen(Ref<Animator>);
    void ShowWeekClearScreen();
    void ShowBoostItemAutoUse(BoostState::BoostType);

    void OnBtnHomeClick() { GoToHome(); }
    void OnBtnReplayClick();
    void NextLevel() override;
    void AllowActiveScene() override;
    void GoToHome() override;

protected:
    void Start() override;

    bool ShowWeekClearPanel() override;
    void EnterNextLevel() override;

private:
    FIELDS(GameResultSceneController, SongSceneController, gGameResult, gGameOver, gWeekClear, gWeekClearXmas,
           itemBoostUseAutoPopup, itemGhostTappingBoostUseAutoPopup, itemLuckyStarBoostUseAutoPopup)
    OPERATIONS(ShowResultScreen, ShowGameOverScreen, OnBtnHomeClick, OnBtnReplayClick)
};

}
