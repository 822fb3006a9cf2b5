#pragma once
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/gameplay/result/vesk_game_result.h"

namespace turnsong {

class ChallengeController;

// Controls the result scene of a challenge, which can also show the road map.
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

// Shows whether a task is solved and the state of each goal. It appears when the song ends or is lost, or as soon as a
// goal is missed.
class ChallengeGameResult : public VeskGameResult {
public:
    // set in the scene
    Ref<Object> brokenSign; // shown instead of the score if a missed goal has ended the song
    Ref<Image> rival;       // the song's opponent, shown in place of the coins if the task isn't solved

    void Show(std::string goals); // `goals` has a line for each goal

    void OnClickBtnNext() override;
    void OnClickBtnReplay() override;
    void OnClickBtnUnlockAndNext() override; // unlocks the next challenges after an advert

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
