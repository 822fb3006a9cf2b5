#include "game/modes/shooting/shotting_game_controller.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/gameplay/rules/lucky_item_manager.h"

namespace turnsong {

constexpr float pulseTime = 1, pulseAlpha = 0.2f; // pulse of the judgement line: seconds, and lowest opacity
constexpr float maxMargin = 1; // limit for extraAimMargin, which grows with the speed of the notes; in units
constexpr float outOfReach = -1;
// Factor for the default damage. Players who never move the reticle hit two of the four lanes, but must still lose.
constexpr int missDamage = 3;
// Judgement texts are higher (in units) and smaller than usual, so that the reticle doesn't cover them
constexpr float wordsRise = 0.8f, wordsScale = 0.7f;

void ShottingGameController::Start() {
    GameController::Start();
    if (TheLevel().gameMode != GameMode::Challenge) TheLevel().gameMode = GameMode::FreePlayShottingGame;
}

// ---- the line and the slingshot

float ShottingGameController::CalculateTapAreaPositionY() const { return GameConfig::SHOTTING_GAME_LINE_POS_Y; }

// Shows one line instead of receptors. Note skins don't change it.
Routine ShottingGameController::SetupTapAreasRoutine() {
    mapData->tapArea = gDefaultTapArea;
    co_yield GameController::SetupTapAreasRoutine();
    if (auto* line = rows[0].area->GetBelow<Sprite>(true)) FadeTo(*line, pulseAlpha, pulseTime).SetLoops(-1, true);
}

// Stages can't replace the line during the song, either.
void ShottingGameController::ChangeTapArea(const Template& original) {
    if (!isLevelLoaded) GameController::ChangeTapArea(original);
}

void ShottingGameController::ApplyDifficultyConfig() {
    GameController::ApplyDifficultyConfig();
    tuning.damageReceivedWhenMissNote = float(missDamage * GameConfig::HEALTH_DESCREASE_AMOUNT);
}

void ShottingGameController::EmptyHook() {
    bonusTextScale = bonusTextScale * wordsScale;
    gun = Instantiate(*gunsConfig->Chosen().object, gunContainerTrans.Get())->Get<GunController>();
    UpdateTapAreaPosition(0);
}

void ShottingGameController::UpdateTapAreaPosition(float seconds) {
    GameController::UpdateTapAreaPosition(seconds);
    if (!gun) return;
    const float outerLane = defaulBoxPos.back()->WorldPosition().x;
    const float reach = std::max(mainCamera->size / 2, outerLane);
    gun->SetGunPosXConfig(-reach, reach);
    gun->object->position.y = tapAreaPositionY * screenSizeRatio;
    gun->SetBodySize(std::min(1.0f, screenSizeRatio)); // otherwise a wide screen would show only the slingshot's fork
}

Vec3 ShottingGameController::BonusTextPlace() const {
    return GameController::BonusTextPlace() + Vec3{0, wordsRise * screenSizeRatio};
}

// ---- aiming

// Stops continuous fire when the song ends or pauses, and when auto-play starts.
void ShottingGameController::PlayNotes() {
    GameController::PlayNotes();
    if (gun && gun->IsShootingOn() && (!isPlaying() || IsAutoPlaying())) gun->StopShotEffLoop();
}

void ShottingGameController::HandleTouch() {
    if (!gun || IsAutoPlaying()) return;
    const Touch* touch = GunController::SteeringTouch();
    if (!touch || touch->IsOver()) return ReleaseHeldBoxes();
    if (touch->IsOfLaneKey()) gun->PutSightAt(mainCamera->ToWorld(touch->place).x);
    AimAndShoot();
}

// Returns how many units before the line a reticle at `sightX` already hits the note; outOfReach if the note is too far
// to the side. The distance grows with the speed of the notes. It isn't larger for a reticle between two lanes, or
// players would always aim there.
float ShottingGameController::ReachOver(const BoxBase& box, float sightX) const {
    const float margin = std::clamp(extraAimMargin * boxSpeed / GameConfig::DEFAULT_BOX_SPEED, 0.0f, maxMargin);
    const bool isMet = std::abs(box.boxPosition.x - sightX) <= TouchReach::halfLane + margin;
    return isMet ? std::max(GameConfig::DEFAULT_BOX_SIZE / 2, margin) : outOfReach;
}

bool ShottingGameController::IsSightOnBox(const BoxBase& box) const {
    const float reach = ReachOver(box, SightX());
    const float ahead = box.Place().ahead;
    return reach != outOfReach && ahead <= reach && -ahead <= std::max(reach, box.sizeY);
}

// Short notes are handled first: their shot would end the continuous fire of a long note that is hit in the same frame.
void ShottingGameController::AimAndShoot() {
    if (LuckyItemManager::ins) LuckyItemManager::ins->HandleTouch({SightX(), lines[0].height}, false);
    bool isLongInSight = false;
    for (const bool isLong : {false, true}) {
        for (std::size_t i = 0; i < boxes.size(); ++i) { // by index, because a hit can clear `boxes`
            if (!boxes[i] || boxes[i]->isOpponent || !boxes[i]->isShowNote || boxes[i]->IsLongNote() != isLong)
                continue;
            BoxBase& box = *boxes[i];
            if (!IsSightOnBox(box)) {
                EndTouch(box);
                continue;
            }
            isLongInSight |= isLong;
            if (!box.isTouched) Shoot(box);
            else HoldBox(box, -box.Place().ahead);
        }
    }
    if (!isLongInSight && gun->IsShootingOn()) gun->StopShotEffLoop();
    lastSightX = SightX();
}

// If the note has moved into a resting reticle, the hit is judged at the moment when it came into reach, not at this
// frame's time.
void ShottingGameController::Shoot(BoxBase& box) {
    const Clock& frame = The<Clock>();
    const float reach = lastSightX ? ReachOver(box, *lastSightX) : outOfReach;
    const double ago = (reach - box.Place().ahead) / boxSpeed;
    if (reach != outOfReach && ago >= 0 && ago <= frame.delta) SetJudgedMoment(frame.frameStart - ago / frame.scale);
    matchRecorder->AddLane(box.lane);
    TouchBoxAtLine(box);
    SetJudgedMoment(frame.frameStart);
    if (box.IsLongNote()) gun->PlayShotEffLoop();
    else gun->PlayShotEff();
}

void ShottingGameController::ReleaseHeldBoxes() {
    for (std::size_t i = 0; i < boxes.size(); ++i)
        if (boxes[i] && !boxes[i]->isOpponent) EndTouch(*boxes[i]);
    if (gun->IsShootingOn()) gun->StopShotEffLoop();
    lastSightX.reset();
}

// ---- the end

int ShottingGameController::GetDefaultCoinReward(DifficultMode difficulty) const {
    switch (difficulty) {
    case DifficultMode::easy: return GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY;
    case DifficultMode::hard: return GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD;
    case DifficultMode::hell: return GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL;
    default: return GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME;
    }
}

std::string ShottingGameController::GetReturnSceneName() const { return SongSceneController::GetReturnSceneName(); }

REGISTER(ShottingGameController)

}
