#pragma once
#include "engine/ui/controls.h"
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/modes/duel/duel_score_board.h"

namespace turnsong {

// Tells how a duel went, step by step: who has won, what one did, what the other did, and how to go on.
class TwoZorbelGameResult : public Component {
public:
    // ---- set in the scene; all of it is hidden until its step
    Ref<Label> gameResult;
    Ref<Object> firstPlayerContainer, secondPlayerContainer, buttonContainer; // first is who sang below
    Ref<Label> firstPlayerGameInformation, secondPlayerGameInformation;
    Ref<Image> firstPlayerIcon, secondPlayerIcon;
    Ref<Label> txtFirstPlayerTag, txtSecondPlayerTag;
    Ref<Object> btnReplay, btnUnlockAndReplay; // the one that the song allows
    float animTime = 0.5f;                     // seconds between two steps

    void Show(std::shared_ptr<const DuelScoreBoard>);
    void OnClickBtnReplay();
    void OnClickBtnUnlockAndReplay();

private:
    Routine RevealResult(std::shared_ptr<const DuelScoreBoard>);

    FIELDS(TwoZorbelGameResult, Component, gameResult, firstPlayerContainer, secondPlayerContainer, buttonContainer,
           firstPlayerGameInformation, secondPlayerGameInformation, firstPlayerIcon, secondPlayerIcon,
           txtFirstPlayerTag, txtSecondPlayerTag, btnReplay, btnUnlockAndReplay, animTime)
    OPERATIONS(OnClickBtnReplay, OnClickBtnUnlockAndReplay)
};

// The run has told the achievements of the duel already.
class TwoZorbelGameResultController : public GameResultSceneController {
public:
    Ref<TwoZorbelGameResult> twoZorbelGameResult; // set in the scene

    void PresentResult() override;

    FIELDS(TwoZorbelGameResultController, GameResultSceneController, twoZorbelGameResult)
};

}
