#include "game/modes/hop/plinkaro_game_manager.h"
#include "engine/base/register.h"
#include "game/modes/hop/plinkaro_game_controller.h"
#include "game/modes/hop/plinkaro_game_ui.h"
#include "game/modes/hop/star.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr float ringHeight = 0.1f; // units above the platform

void PlinkaroGameManager::InitGame(float startTime) {
    starCount = 0;
    levelGenerator->Init(startTime);
    player->Reset();
    if (view) view->Snap();
    if (gameTheme) gameTheme->RandomTheme();
    if (!display) return;
    display->UpdateStarUI(0);
    display->UpdateProgressStar(0);
}

void PlinkaroGameManager::Replay() { gameController->Restart(); }

void PlinkaroGameManager::StartGame() { StartRoutine(StartGameRoutine()); }

Routine PlinkaroGameManager::StartGameRoutine() {
    const auto& music = gameController->musicController;
    co_yield Until{[this, music] {
        return !gameController->isPlaying() || music->GetCurrentTimePlay() > music->levelData->startTime;
    }};
    if (gameController->isPlaying()) player->StartMoving(); // otherwise the game was paused in the meantime
}

static BonusState Judge(float distance) {
    return distance <= PlinkaroTuning::PERFECT_DISTANCE ? BonusState::PERFECT
           : distance <= PlinkaroTuning::GOOD_DISTANCE  ? BonusState::GOOD
           : distance <= PlinkaroTuning::COOL_DISTANCE  ? BonusState::COOL
                                                        : BonusState::BAD;
}

void PlinkaroGameManager::AddScore(float landingDistance, const Platform& platform) {
    if (roundRingPool) {
        Object& ring = *roundRingPool->GetItem();
        ring.SetWorldPosition(platform.object->WorldPosition() + Vec3(0, ringHeight));
        ring.Need<RoundRingEffect>().Init(*roundRingPool, gameTheme ? gameTheme->currentGameColor : Color());
    }
    const BonusState state = Judge(landingDistance);
    gameController->AddScore(gameController->GetScoreTouchedBonus(state));
    gameController->PlayBoxTouchedEffectTextByState(state);
    gameController->OnUpdateAccuracy();
}

void PlinkaroGameManager::CollectStar(Star& star) {
    star.Collect();
    AudioManager2::Instance().PlaySFX("star");
    if (display) display->UpdateStarUI(++starCount);
}

REGISTER(PlinkaroGameManager)

}
