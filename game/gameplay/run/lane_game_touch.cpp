// Finds the notes that a touch hits.
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/cosmetics/skills.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/run/lane_game.h"

namespace turnsong {

float LaneGame::GetMultiTouchArea() const {
    return JudgementWindow(boxSpeed, defaultBoxSpeed, GameConfig::MAX_MULTI_TOUCH_AREA);
}

TouchReach LaneGame::GetTouchReach() const {
    return {GameConfig::DEFAULT_BOX_SIZE, GameConfig::OFFSET_BOX_TOUCHED * GetMultiTouchArea()};
}

// In a paused song the notes don't move, so the moment makes no difference.
void LaneGame::SetJudgedMoment(double moment) {
    const Clock& frame = The<Clock>();
    const double ago = isPlaying() ? std::max(frame.frameStart - moment, 0.0) * frame.scale : 0;
    judgedTime = clock.Ago(ago);
    const double ahead = clock.time - judgedTime + The<Renderer>().displayLatency * frame.scale;
    for (JudgementLine& line : lines) line.lead = float(ahead * boxSpeed);
}

// A new touch hits one note. While the finger stays down, it holds the long notes of its lane. Notes that no finger
// holds any more are released.
void LaneGame::HandleTouch() {
    if (LevelController::ins->isBotPlay) return;
    collected.clear();
    touchesByTime.clear();
    for (const Touch& touch : The<Input>().touches)
        if (!touch.IsTaken()) touchesByTime.push_back(&touch);
    std::ranges::stable_sort(touchesByTime, {}, &Touch::at);

    const double now = The<Clock>().frameStart;
    for (const Touch* touch : touchesByTime) {
        const Vec2 point = mainCamera->ToWorld(touch->place);
        const bool isNew = touch->phase == TouchPhase::Began;
        const JudgementLine* line = FindLine(point, isNew);
        if (!line || IsTouchBlocked(*touch)) continue;
        SetJudgedMoment(isNew || touch->IsOver() ? touch->at : now);
        touchingFinger = touch->finger;
        touchable.clear();
        if (!IsAutoPlaying()) FindTouchableBoxes(*line, point.x, !isNew);
        if (isNew) Press(*line, point);
        else Hold(touch->IsOver());
    }
    SetJudgedMoment(now);
    for (const auto& box : heldBoxes) {
        if (box && !IsAutoPlaying() && std::ranges::find(collected, box) == collected.end()) EndTouch(*box);
    }
    std::swap(heldBoxes, collected);
    ClearTouchBlockers();
}

// A finger that is already down may leave the area in which new touches count.
const JudgementLine* LaneGame::FindLine(Vec2 point, bool isNew) const {
    for (const JudgementLine& line : lines)
        if (line.Takes(point)) return &line;
    return isNew ? nullptr : &lines.front();
}

void LaneGame::Press(const JudgementLine& line, Vec2 point) {
    if (!touchable.empty()) {
        BoxBase& box = *touchable.front();
        matchRecorder->AddLane(box.lane);
        collected.push_back(&box);
        TouchBoxAtLine(box);
    }
    HandleLinePress(line, point);
}

void LaneGame::Hold(bool isLast) {
    for (BoxBase* box : touchable) {
        HoldBox(*box, -box->Place().ahead);
        if (!isLast) collected.push_back(box);
    }
}

void LaneGame::FindTouchableBoxes(const JudgementLine& line, float x, bool isHolding) {
    const TouchReach reach = GetTouchReach();
    const auto collect = [&](float halfWidth, bool isExact) {
        for (const auto& box : boxes) {
            if (!box || &LineOf(*box) != &line || !box->IsForPlayers()) continue;
            if (!box->IsLongNote() && (box->isTouched || isHolding)) continue;
            if (std::abs(box->boxPosition.x - x) > halfWidth || (!isExact && box->isMustTouchExactly)) continue;
            const NotePlace place = box->Place();
            const bool isInReach = isHolding && box->isTouched ? !place.IsTailPastLine()
                                   : isExact                   ? place.IsOnLine(reach)
                                                               : place.IsNearLine(reach);
            if (isInReach) touchable.push_back(box.Get());
        }
    };
    collect(TouchReach::halfLane, true);
    if (touchable.empty()) collect(TouchReach::halfLane + TouchReach::besideLane, false);
    std::ranges::sort(touchable, {}, [](const BoxBase* box) { // the id makes the order unique
        return std::tuple(box->isTouched, box->priorityCheckTouch, box->Place().ahead, box->boxID);
    });
}

void LaneGame::HandleLinePress(const JudgementLine& line, Vec2 point) {
    const int lane = GetLanePress(point.x);
    if (lane < 0) return;
    if (LuckyItemManager::ins && LuckyItemManager::ins->HandleTouch({point.x, line.height}, line.isRising)) {
        return PlayTouchAnim(line, lane);
    }
    if (!collected.empty() || IsAutoPlaying()) return; // a finger has hit or holds a note, or auto-play is on
    if (!HasPlayerBoxOnScreen()) return PlayTouchAnimMiss(line, lane);
    matchRecorder->AddLane(lane);
    // If a note has just passed, there is no penalty, because the note is counted as missed anyway.
    if (!HasPassedUntouchedBox(line)) MissPressButton(line, lane);
}

void LaneGame::PushObjectPreventTouchDown(Collider* collider) {
    if (std::ranges::find(touchDownBlockers, Ref(collider)) == touchDownBlockers.end())
        touchDownBlockers.push_back(collider);
}

bool LaneGame::IsTouchBlocked(const Touch& touch) const {
    return std::ranges::any_of(touchDownBlockers, [&](const Ref<Collider>& collider) {
        // Buttons on the stage are seen by another camera than the notes.
        return collider && collider->WorldBounds().Contains(Camera::Of(collider->object->layer).ToWorld(touch.place));
    });
}

void LaneGame::ClearTouchBlockers() {
    const auto& touches = The<Input>().touches;
    if (std::ranges::all_of(touches, &Touch::IsOver)) touchDownBlockers.clear();
}

// Auto-play is on for the whole song if the bot plays it, or for a while because of a skill. The player's touches do no
// harm then.
bool LaneGame::IsAutoPlaying() const { return TheLevel().isBotPlay || AutoPlaySkill::TRIGGERED_AUTO_PLAY; }

void LaneGame::AutoPlay() {
    DebugLog::Log("AUTO PLAY");
    GameConfig::AUTO_PLAY = AutoPlaySkill::TRIGGERED_AUTO_PLAY = true;
    if (gameUI) gameUI->UpdateScoreInfo();
}

void LaneGame::StopAutoPlay() {
    GameConfig::AUTO_PLAY = AutoPlaySkill::TRIGGERED_AUTO_PLAY = false;
    if (gameUI) gameUI->UpdateScoreInfo();
}

}
