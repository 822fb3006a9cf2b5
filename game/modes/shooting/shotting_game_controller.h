#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/shooting/gun_controller.h"

namespace turnsong {

// Notes are shot: the player steers a slingshot's sight along the line, and what meets the sight is hit. A long note is
// held for as long as he stays under it. Where nothing is to be shot, nothing is lost.
class ShottingGameController : public GameController {
public:
    // ---- set in the scene
    std::shared_ptr<GunsConfig> gunsConfig;
    Ref<Object> gunContainerTrans; // the slingshot appears below it; comes and goes with the bars
    float extraAimMargin = 0.3f;   // units beside a note that also hit it, at the usual speed

    Ref<GunController> gun; // the player's; none until the song is loaded

    bool IsSightOnBox(const BoxBase&) const;
    void AimAndShoot();
    void ReleaseHeldBoxes();

    bool IsHasNoteDownToUp() const override { return true; }
    void UpdateTapAreaPosition(float seconds) override;
    float CalculateTapAreaPositionY() const override;
    int GetDefaultCoinReward(DifficultMode) const override;

protected:
    void Start() override;
    void OnMapLoaded() override { show.UseScriptFor("Shooting"); }
    Routine SetupTapAreasRoutine() override;
    void ApplyDifficultyConfig() override;
    void EmptyHook() override;
    Vec3 BonusTextPlace() const override;
    void PlayNotes() override;
    void HandleTouch() override;
    std::string GetReturnSceneName() const override;

private:
    float ReachOver(const BoxBase&, float sightX) const;
    void Shoot(BoxBase&);
    float SightX() const { return gun->gunSightTrans->WorldPosition().x; }

    std::optional<float> lastSightX; // of the last frame; none: nobody aimed then

    FIELDS(ShottingGameController, GameController, gunsConfig, gunContainerTrans, extraAimMargin)
};

}
