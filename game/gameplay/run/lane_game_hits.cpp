// What hits and misses do: judgement, score, health, singers and receptors.
#include "engine/base/text.h"
#include "game/core/game_config.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/run/lane_game.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/gameplay/run/tutorial_controller.h"

namespace turnsong {

// In units: the distance of a judgement's text from the last lane, and the width of that text.
constexpr float wordsBesideLane = 1.95f, wordsWidth = 2.5f;

// The health that a long note, or the held part of one, is worth.
static int HealthOf(float length) {
    return HealthOfLength(length, GameConfig::DEFAULT_BOX_SIZE, GameConfig::MAX_HEALTH_LONG_NOTE_CHANGE);
}

// ---- hits

BonusState LaneGame::JudgeBoxPosition(const BoxBase& box) const {
    return JudgeByDistance(box.Place().ahead, GetMultiTouchArea());
}

void LaneGame::OnTouchedBox(BoxBase& box) {
    lastTouchedID = std::max(lastTouchedID, box.boxID);
    onTouchBox.Invoke(box);
}

void LaneGame::HandleTouchSuccessNote(BoxBase& box) {
    if (!box.isOpponent) {
        lastHitTag = box.boxBaseData->note_tag;
        if (healthBar) healthBar->Increase(1);
    } else if (healthBar && mapData && mapData->enemyDamage > 0) {
        healthBar->Decrease(mapData->enemyDamage * tuning.bfDamageReceivedRatio, mapData->minHPRemainWhenEnemyDamage);
    }
}

void LaneGame::HandleEndTouchSuccessNote(BoxBase& box) {
    const int healed = int(hpBonusByLongNoteRatio * (HealthOf(box.holdLength) - 1));
    if (healed > 0 && healthBar) healthBar->Decrease(float(-healed), 0);
}

BonusState LaneGame::PlayBoxTouchedEffectText(BoxBase& box) {
    const BonusState state = JudgeBoxPosition(box);
    const double late = judgedTime - box.boxBaseData->start_time - GetBoxTimeOffset();
    PlayBoxTouchedEffectTextByState(state, box.textScoreBonusEffectTemplate.get(),
                                    ShowNumber(std::trunc(late * 100000) / 100) + "ms");
    return state;
}

// The text of a judgement is shown below the singers' feet. In a wide window the singers stand behind the receptors, so
// the text is shown beside the lanes.
Vec3 LaneGame::BonusTextPlace() const {
    Vec3 place = bonusTextPosition;
    if (defaulBoxPos.empty()) return place;
    const float beside = defaulBoxPos.back()->WorldPosition().x + wordsBesideLane;
    if (mainCamera->WorldView().max.x > beside + wordsWidth / 2) place.x = beside;
    return place;
}

// ---- misses

void LaneGame::MissNote(const BoxBase& box) {
    if (auto& last = PreGameOverController::ins) {
        last->missNoteTarget = box.boxBaseData;
        last->gameOverReason = GameOverReason::MISS_NOTE;
    }
    const float byLength = box.IsLongNote() ? float(HealthOf(box.sizeY)) : 1;
    const float same = tuning.damageReceivedWhenMissNote; // if above 0, all notes cost the same
    ApplyMissPenalty(box.lane, same > 0 ? std::trunc(same) : byLength, box.boxBaseData->note_tag);
}

void LaneGame::MissPressButton(const JudgementLine& line, int lane) {
    PlayTouchAnimMiss(line, lane);
    const bool isFree = LuckyItemManager::ins && LuckyItemManager::ins->IsNotLoseHpWhenTouchWrong();
    const bool isTryingOut = gameState == GameState::PAUSE_TUTORIAL && TutorialController::IsTutorialRun();
    if (BoostState::isGhostTapActive || isFree || isTryingOut) return;
    if (auto& last = PreGameOverController::ins) {
        last->wrongTouchedLane = lane;
        last->gameOverReason = GameOverReason::WRONG_NOTE;
    }
    ApplyMissPenalty(lane, std::trunc(tuning.damageReceivedWhenPressWrongNote), lastHitTag);
}

// Mutes the voices if neither this note nor the one before it has been touched yet.
void LaneGame::OnBoxTriggerPrefectLine(BoxBase& box) {
    if (!box.isTouched && box.previousID > 0 && lastTouchedID < box.previousID)
        musicController->musicPlayer->SetVolume(true, 0);
    if (mapData) CheckFocusCharacterChange(*box.boxBaseData, box.isOpponent);
}

// ---- receptors and splashes

void LaneGame::PlayTouchAnim(const JudgementLine& line, int lane) {
    for (int row : line.receptorRows) rows[row].Touch(lane);
}

void LaneGame::PlayTouchAnimMiss(const JudgementLine& line, int lane) {
    for (int row : line.receptorRows) rows[row].Miss(lane);
}

void LaneGame::StartLoopTouchAnim(const BoxBase& box) {
    for (int row : LineOf(box).receptorRows) rows[row].StartHold(box.lane);
}

void LaneGame::StopLoopTouchAnime(const BoxBase& box) {
    for (int row : LineOf(box).receptorRows) rows[row].EndHold(box.lane);
}

const Template* LaneGame::SplashOf(const BoxBase& box) const {
    return box.touchEffTemplate            ? box.touchEffTemplate.get()
           : outfit.touchEffect            ? outfit.touchEffect.get()
           : mapData && mapData->tapEffect ? mapData->tapEffect.get()
                                           : touchEffectTemplate.get();
}

void LaneGame::addTouchEffect(const BoxBase& box) {
    const Template* original = SplashOf(box);
    if (!original || !SettingController::IsShowNoteSplash()) return;
    const JudgementLine& line = LineOf(box);
    GameObjectPool& pool = SplashPool(*original);
    Object* splash = Take(pool, *original, object);
    splash->SetWorldPosition({box.boxPosition.x, line.height, box.boxPosition.z});
    TouchEffect& effect = splash->Need<TouchEffect>();
    effect.SetEffectDirection(line.isRising);
    effect.Play(box.boxBaseData->note_id);
    pool.ReleaseAfter(*splash, effect.time);
    for (ReceptorRow& row : rows) // another lane may have used this splash before
        std::ranges::replace(row.loopTouchEffects, Ref(&effect), Ref<TouchEffect>());
    for (int row : line.receptorRows) {
        Ref<TouchEffect>& ofHold = rows[row].loopTouchEffects[box.lane];
        if (!ofHold || box.lastHoldEffectLength == 0) ofHold = &effect; // further splashes of a hold don't replace it
    }
}

}
