#include "game/gameplay/hud/game_over_controller.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/stage/chosen_singer.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/text_animation.h"

namespace turnsong {

constexpr float slideTime = 1, growTime = 0.5f; // seconds
constexpr float buttonScale = 0.6f;
constexpr float confirmTime = 1; // seconds for a stage's own animation to end after the button was pressed

// The song's lyrics would otherwise continue over the panel.
static void SilenceStage() {
    const GameController* run = GameController::THIS.Get();
    if (!run || !run->mapData) return;
    for (TextAnimation* words : run->mapData->object->GetAllBelow<TextAnimation>()) words->object->SetActive(false);
}

// The player's singer is hidden on the stage while the panel shows it.
static void ShowSingerOfStage(bool isShown) {
    const GameController* run = GameController::THIS.Get();
    if (run && run->mapData && run->mapData->myPlayer) run->mapData->myPlayer->object->SetActive(isShown);
}

void GameOverController::Disable() { ShowSingerOfStage(true); }

// If the player has sung the opponent's part, the panel shows the opponent.
void GameOverController::ShowWhoHasSung() const {
    const GameController* run = GameController::THIS.Get();
    auto* shown = charSprite->GetBelow<ChosenSinger>(true);
    if (shown && run && run->mapData && run->mapData->IsSwapped() && run->mapData->myPlayer)
        shown->ShowInstead(*run->mapData->myPlayer);
}

void GameOverController::Enable() {
    SilenceStage();
    for (const auto& part : listGameOverObject)
        if (part) part->SetActive(!animator);
    if (animator || !charSprite) return;
    ShowSingerOfStage(false);
    charSprite->SetWorldPosition(charPosStart);
    ShowWhoHasSung();
    if (btnNext) btnNext->scale = {0, 0, 1};
    Move(*charSprite, {}, slideTime).OnDone(this, [this] {
        if (btnNext) ScaleTo(*btnNext, {buttonScale, buttonScale, 1}, growTime);
    });
}

void GameOverController::OnClickNextBtn() {
    if (!animator) return CloseAndOfferRevival();
    animator->SetTrigger("Confirm");
    Delayed(this, confirmTime, [this] { CloseAndOfferRevival(); });
}

void GameOverController::CloseAndOfferRevival() {
    if (!object->IsActive()) return; // pressed twice
    object->SetActive(false);
    GameController::THIS->CheckAndShowRevivalPopup();
    if (animator) animator->object->SetActive(false);
}

void GameOverSubstate::firstDeath() { AudioManager2::Instance().PlaySFX(deathSound); }
void GameOverSubstate::coolStartDeath() { AudioManager2::Instance().PlayBGMusicTemp(loopSound); }
void GameOverSubstate::endBullshit() { AudioManager2::Instance().PlayBGMusicTemp(endSound); }

REGISTER(GameOverController)
REGISTER(GameOverSubstate)

}
