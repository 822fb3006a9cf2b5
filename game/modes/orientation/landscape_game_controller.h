#pragma once
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

// The landscape mode. Notes of both sides fall to one line: the player's on four lanes, the opponent's on four others.
// Where the lanes are, and what a touch means, depends on the control scheme that the player chose before the song.
class LandscapeGameController : public GameController {
public:
    // ---- set in the scene: markers above the lanes for each control scheme; see ChooseLanes
    std::vector<Ref<Object>> defaultBoxPos1_control1, defaultBoxPos2_control1; // the player's and the opponent's
    std::vector<Ref<Object>> defaultBoxPos1_control2, defaultBoxPos2_control2;
    std::vector<Ref<Object>> defaultBoxPos1_control3, defaultBoxPos2_control3;
    Ref<Object> tapAreaControl3; // marks the quarters of the screen

    bool IsHasNoteDownToUp() const override { return true; }
    int GetLanePress(float x) const override; // -1 between the lanes
    void HandleLinePress(const JudgementLine&, Vec2 touch) override;
    void ChangeTapArea(const Template&) override;
    void SetTapAreaTransparent() override;
    void LoadTapAreaPositionConfig() override;
    float CalculateTapAreaPositionY() const override;
    void FocusCharacter(Character*) override;
    void StopMusicAndRestart() override;
    void ResumeGame() override;
    void ShowGameOverScreen() override;
    void Revival(bool halfHealth) override;

protected:
    void ArrangeLines() override;
    bool HasSecondTapArea() const override { return true; }
    int ChooseLine(bool isPlayerNote) const override { return isPlayerNote ? 0 : 1; }
    Routine SetupTapAreasRoutine() override;
    void FindTouchableBoxes(const JudgementLine&, float x, bool isHolding) override;
    void FitCamerasToScreen() override;
    void OnScreenSizeChange(float factor) override;
    Routine StartZoomRoutine() override { co_return; }
    Vec3 BonusTextPlace() const override;
    void EmptyHook() override;
    std::string GetReturnSceneName() const override;

private:
    void ChooseLanes();
    void ApplyBannerRule();
    bool IsInQuarters() const; // whether each quarter of the screen takes the touches of one lane

    std::vector<Ref<Object>> defaultBoxPos2; // the opponent's lanes

    FIELDS(LandscapeGameController, GameController, defaultBoxPos1_control1, defaultBoxPos2_control1,
           defaultBoxPos1_control2, defaultBoxPos2_control2, defaultBoxPos1_control3, defaultBoxPos2_control3,
           tapAreaControl3)
};

}
