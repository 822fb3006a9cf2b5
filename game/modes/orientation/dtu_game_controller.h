#pragma once
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

// The mode with rising notes, whose judgement line is near the top of the screen. Thumbs stay at the bottom, where a
// second row of receptors reacts to touches.
class DTUGameController : public GameController {
public:
    void HandleLinePress(const JudgementLine&, Vec2 touch) override;
    void ChangeTapArea(const Template&) override;
    void ShowTapAreas() override;

protected:
    void OnMapLoaded() override { show.UseScriptFor("NoteUp"); }
    std::string GetReturnSceneName() const override { return SCENE_MODE_SELECT(); }

private:
    void ForEachLane(void (ReceptorRow::*answer)(int)); // calls `answer` on the lower receptors, once for each lane

    FIELDS(DTUGameController, GameController)
};

}
