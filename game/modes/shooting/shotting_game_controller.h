#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/shooting/gun_controller.h"

namespace turnsong {

// The shooting mode: the player moves a slingshot's reticle along the judgement line, and hits each note that meets it.
// A long note is held for as long as the reticle stays on it. Aiming where there is no note costs nothing.
class ShottingGameController : public GameController {
public:
    // ---- set in the scene
    CheckedPtr<GunsConfig> gunsConfig;
    Ref<Object> gunContainerTrans; // parent of the slingshot; shown and hidden together with the HUD
    float extraAimMargin = 0.3f;   // units beside a note that still count as a hit, at the default speed

    Ref<GunController> gun; // the player's slingshot; null until the song is loaded

    bool IsSightOnBox(const BoxBase&) const;
    void AimAndShoot();
    void ReleaseHeldBoxes();

    bool IsHasNoteDownToUp() const override { return true; }
    void ChangeTapArea(const Template&) override;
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

    std::optional<float> lastSightX; // place of the reticle in the last frame; empty if the player wasn't aiming

    FIELDS(ShottingGameController, GameController, gunsConfig, gunContainerTrans, extraAimMargin)
};

}
