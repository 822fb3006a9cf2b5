// What happens to a note: it reaches its line, is touched, held and released, or missed. BoxBase stores its state and
// draws it.
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/lane_game.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/gameplay/stage/event_handler.h"

namespace turnsong {

constexpr float holdEffectLength = 3;  // shortest distance between two splashes of a held note, in units
constexpr float holdEffectTime = 0.4f; // shortest time in seconds; over three flashes a second can trigger seizures

// Lets the stage react to what happens to a note. Returns true if its reaction replaces the default effects.
static bool LetStageReact(const BoxBase& box, Vesk::NoteEventType moment) {
    auto& events = Vesk::EventHandler::ins;
    const BoxBaseData& note = *box.boxBaseData;
    return events && events->HandleEvent(moment, note.note_id, note.note_tag, !box.isOpponent);
}

void LaneGame::Sing(const BoxBase& box, void (Character::*how)(int)) {
    if (!mapData) return;
    for (const auto& singer : mapData->GetPlayers(*box.boxBaseData, box.isOpponent))
        ((*singer).*how)(box.boxBaseData->note_id);
}

bool LaneGame::IsAutoPlayed(const BoxBase& box) const {
    if (isTwoZorbelMode) return false;
    return box.isOpponent || IsAutoPlaying();
}

// ---- each frame

void LaneGame::PlayBox(BoxBase& box) {
    const NotePlace place = box.Place();
    if (box.isMustTouch && place.HasReachedLine()) {
        if (!std::exchange(box.isTriggerPerfect, true)) {
            OnBoxTriggerPrefectLine(box);
            box.onPerfectLine.Invoke();
        }
        if (IsAutoPlayed(box)) {
            TouchBox(box);
            HoldBox(box, -place.ahead);
        }
    }
    if (box.canTouchLong() && place.IsTailPastLine()) EndTouch(box);
    if (!box.isTriggerMissed && place.HasPassed(GetTouchReach())) {
        box.isTriggerMissed = true;
        if (!box.isTouched && box.isMustTouch) MissBox(box);
    }
    if (LineOf(box).HasLeft(box.boxPosition.y, box.sizeY)) {
        EndTouch(box);
        countBoxPass(!box.isOpponent && (box.isMustTouch || box.isTouched));
        box.pool->ReleaseAndSetActive(*box.object, false);
    }
}

void LaneGame::MissBox(BoxBase& box) {
    if (isTwoZorbelMode) return HandleMissNote(box);
    if (box.isOpponent || !box.isShowNote || LetStageReact(box, Vesk::NoteEventType::MISS_NOTE)) return;
    MissNote(box);
    box.onMiss.Invoke();
}

// ---- a touch, by a finger or by the game itself

void LaneGame::TouchBox(BoxBase& box) {
    if (std::exchange(box.isTouched, true)) return;
    TruePressButton(box.isOpponent);
    if (!LetStageReact(box, Vesk::NoteEventType::TOUCHED_NOTE)) HandleTouchSuccessNote(box);
    else if (auto& last = PreGameOverController::ins) {
        last->touchNoteTarget = box.boxBaseData;
        last->gameOverReason = GameOverReason::HURT_NOTE;
    }
    box.HideHead();

    if (!box.isOpponent && !isTwoZorbelMode) {
        box.boxState = PlayBoxTouchedEffectText(box);
        if (box.boxState == BonusState::PERFECT) addTouchEffect(box);
        OnUpdateAccuracy();
    }

    if (!box.IsLongNote()) {
        Sing(box, &Character::Sing);
        if (box.IsForPlayers()) PlayTouchAnim(LineOf(box), box.lane);
        EndTouch(box);
    } else if (box.Place().IsTailPastLine()) {
        EndTouch(box); // too late to hold
    } else {
        box.RaiseTail();
        Sing(box, &Character::SingLongStart);
        if (box.IsForPlayers()) StartLoopTouchAnim(box);
    }
    OnTouchedBox(box);
    box.onTap.Invoke();
}

void LaneGame::HoldBox(BoxBase& box, float length) {
    if (!box.canTouchLong()) return;
    box.holdLength = std::max(box.holdLength, length);
    const float pause = std::max(holdEffectLength, holdEffectTime * boxSpeed);
    const bool isSplashDue = length > box.lastHoldEffectLength + pause;
    if (isSplashDue && box.IsForPlayers() && box.boxState == BonusState::PERFECT) {
        box.lastHoldEffectLength = length;
        addTouchEffect(box);
        The<Device>().Vibrate();
    }
}

void LaneGame::EndTouch(BoxBase& box) {
    if (!box.isTouched || box.isTouchEnded) return;
    const bool wasHeld = box.canTouchLong();
    box.isTouchEnded = true;
    if (!box.isOpponent && !isTwoZorbelMode) {
        const int bonus = GetScoreTouchedBonus(box.boxState);
        AddScore(box.IsLongNote() ? ScoreOfLongNote(bonus, Difficulty(), box.holdLength, GameConfig::DEFAULT_BOX_SIZE)
                                  : ScoreOfShortNote(bonus, Difficulty(), BoostState::GetSpeedRate()));
    }
    if (wasHeld) {
        Sing(box, &Character::SingLongEnd);
        if (box.IsForPlayers()) {
            StopLoopTouchAnime(box);
            HandleEndTouchSuccessNote(box);
        }
    }
    box.HideTail();
}

}
