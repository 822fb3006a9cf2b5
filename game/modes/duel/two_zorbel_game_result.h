#pragma once
#include "engine/ui/controls.h"
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/modes/duel/duel_score_board.h"

namespace turnsong {

// Shows the result of a duel step by step: the winner, the numbers of each player, and the buttons.
class TwoZorbelGameResult : public Component {
public:
    // ---- set in the scene; each part is hidden until its step
    Ref<Label> gameResult;
    // Unlike in DuelScoreBoard, the first player is the one in the lower half of the screen
    Ref<Object> firstPlayerContainer, secondPlayerContainer, buttonContainer;
    Ref<Label> firstPlayerGameInformation, secondPlayerGameInformation;
    Ref<Image> firstPlayerIcon, secondPlayerIcon;
    Ref<Label> txtFirstPlayerTag, txtSecondPlayerTag;
    Ref<Object> btnReplay, btnUnlockAndReplay; // the first is shown if the song is still unlocked, otherwise the second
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

// The result scene of a duel. It doesn't report the duel to the achievements, because the run has already done so.
class TwoZorbelGameResultController : public GameResultSceneController {
public:
    Ref<TwoZorbelGameResult> twoZorbelGameResult; // set in the scene

    void PresentResult() override;

    FIELDS(TwoZorbelGameResultController, GameResultSceneController, twoZorbelGameResult)
};

}
