#pragma once
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

// Notes rise to a line near the top of the screen. Thumbs stay below, where a second row of receptors answers them.
class DTUGameController : public GameController {
public:
    void HandleLinePress(const LaneLine&, Vec2 touch) override;
    void ChangeTapArea(const Template&) override;
    void ShowTapAreas() override;

protected:
    void OnMapLoaded() override { show.UseScriptFor("NoteUp"); }
    std::string GetReturnSceneName() const override { return SCENE_MODE_SELECT(); }

private:
    void ForEachLane(void (ReceptorRow::*answer)(int)); // of the row below

    FIELDS(DTUGameController, GameController)
};

}
