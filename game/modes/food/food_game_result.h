#pragma once
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/gameplay/result/vesk_game_result.h"

namespace turnsong {

// After dinner. Achievements hear nothing of it.
class FoodGameResultController : public GameResultSceneController {
public:
    void PresentResult() override { ShowResultScreen(); }

private:
    FIELDS(FoodGameResultController, GameResultSceneController)
};

// How many dishes were eaten, the points of all songs, and the best of both.
class VeskGameResultFood : public VeskGameResult {
protected:
    void SetupButtons() override;
    Routine ShowResultRoutine() override;

private:
    FIELDS(VeskGameResultFood, VeskGameResult)
};

}
