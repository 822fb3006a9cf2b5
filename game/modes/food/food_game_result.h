#pragma once
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/gameplay/result/vesk_game_result.h"

namespace turnsong {

// The result scene of the food mode. It reports nothing to the achievements.
class FoodGameResultController : public GameResultSceneController {
public:
    void PresentResult() override { ShowResultScreen(); }

private:
    FIELDS(FoodGameResultController, GameResultSceneController)
};

// Shows the number of dishes eaten, the total score of all songs, and the records for both.
class VeskGameResultFood : public VeskGameResult {
protected:
    void SetupButtons() override;
    Routine ShowResultRoutine() override;

private:
    FIELDS(VeskGameResultFood, VeskGameResult)
};

}
