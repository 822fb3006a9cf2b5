#pragma once
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/gameplay/result/vesk_game_result.h"

namespace turnsong {

class ChallengeController;

// Runs the scene after a challenge, from which the road map is one touch away.
class ChallengeGameResultController : public GameResultSceneController {
public:
    // set in the scene
    Ref<class ChallengeGameResult> challengeGameResult;
    Ref<ChallengeController> challengeController;

    void PresentResult() override;
    void ShowRoadMap();

private:
    void TellAchievements() const;

    FIELDS(ChallengeGameResultController, GameResultSceneController, challengeGameResult, challengeController)
};

// Whether a task is solved, and how each of its goals stands: after a whole song, or as soon as one is broken.
class ChallengeGameResult : public VeskGameResult {
public:
    // set in the scene
    Ref<Object> brokenSign; // in place of the score, which only whole songs have
    Ref<Image> rival;       // where a solved task has its coins

    void Show(std::string goals); // a line each

    void OnClickBtnNext() override;
    void OnClickBtnReplay() override;
    void OnClickBtnUnlockAndNext() override; // what comes next opens for an advert

protected:
    void Start() override {}
    Routine ShowResultRoutine() override;
    void SetupButtons() override;

private:
    void UnlockAndShowRoadMap();

    std::string goals;

    FIELDS(ChallengeGameResult, VeskGameResult, brokenSign, rival)
};

}
