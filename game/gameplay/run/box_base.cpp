#include "game/gameplay/run/box_base.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/cosmetics/auto_play_skill.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/gameplay/stage/event_handler.h"

namespace turnsong {

constexpr float holdEffectLength = 3;                     // units held between two splashes
constexpr int heldLineOrder = 99, heldLineEndOrder = 100; // a held tail lies over other notes
constexpr int playerOrder = 5;                            // the player's notes lie over the opponent's

GameController& BoxBase::Game() const { return *GameController::THIS; }

NotePlace BoxBase::Place() const { return Game().LineOf(*this).PlaceOf(boxPosition.y, sizeY); }

void BoxBase::Begin() {
    isTouched = isTouchEnded = isTriggerPerfect = isTriggerMissed = false;
    holdLength = lastHoldEffectLength = 0;
    boxState = BonusState::BAD;
    if (!isShowNote) boxBaseData->isMainNote = true; // no ghosts sing what isn't seen
    ApplyLook();
    RefreshPlace();
    onInit.Invoke();
}

int BoxBase::TotalTouchedNotes() const {
    return IsLongNote() ? int(std::ceil(holdLength / GameConfig::DEFAULT_BOX_SIZE)) : 1;
}

bool BoxBase::IsForPlayers() const { return !isOpponent || Game().isTwoZorbelMode; }

// A stage can list something that happens instead.
bool BoxBase::IsTakenByStage(Vesk::NoteEventType moment) const {
    auto& events = Vesk::EventHandler::ins;
    return events && events->HandleEvent(moment, boxBaseData->note_id, boxBaseData->note_tag, !isOpponent);
}

// ---- each frame

bool BoxBase::PlaysItself() const {
    if (Game().isTwoZorbelMode) return false;
    return isOpponent || AutoPlaySkill::TRIGGERED_AUTO_PLAY || LevelController::ins->isBotPlay;
}

void BoxBase::Play() {
    const NotePlace place = Place();
    if (isMustTouch && place.HasReachedLine()) {
        if (!isTriggerPerfect) {
            Game().OnBoxTriggerPrefectLine(*this);
            isTriggerPerfect = true;
            onPerfectLine.Invoke();
        }
        if (PlaysItself()) {
            touchedBox();
            longTouchedBox(-place.ahead);
        }
    }
    if (canTouchLong() && place.IsTailPastLine()) touchEnd();
    if (!isTriggerMissed && place.HasPassed(Game().GetTouchReach())) {
        isTriggerMissed = true;
        MissOnPass();
    }
    if (Game().LineOf(*this).HasLeft(boxPosition.y, sizeY)) Leave();
}

void BoxBase::MissOnPass() {
    if (isTouched || !isMustTouch) return;
    if (Game().isTwoZorbelMode) return Game().HandleMissNote(*this);
    if (isOpponent || !isShowNote || IsTakenByStage(Vesk::NoteEventType::MISS_NOTE)) return;
    Game().MissNote(*this);
    onMiss.Invoke();
}

void BoxBase::Leave() {
    touchEnd();
    Game().countBoxPass(!isOpponent);
    pool->ReleaseAndSetActive(*object, false);
}

// ---- touches

void BoxBase::Sing(void (Character::*how)(int)) {
    if (!Game().mapData) return;
    for (const auto& singer : Game().mapData->GetPlayers(*boxBaseData, isOpponent)) {
        ((*singer).*how)(boxBaseData->note_id);
    }
}

bool BoxBase::touchedBox() {
    if (isTouched) return false;
    GameController& game = Game();
    isTouched = true;
    game.TruePressButton(isOpponent);
    if (!IsTakenByStage(Vesk::NoteEventType::TOUCHED_NOTE)) game.HandleTouchSuccessNote(*this);
    else if (auto& last = PreGameOverController::ins) {
        last->touchNoteTarget = boxBaseData;
        last->gameOverReason = GameOverReason::HURT_NOTE;
    }
    if (icon) icon->isVisible = false;
    if (!isOpponent && !game.isTwoZorbelMode) ShowJudgement();

    if (!IsLongNote()) {
        Sing(&Character::Sing);
        if (IsForPlayers()) game.PlayTouchAnim(game.LineOf(*this), lane);
        touchEnd();
    } else if (Place().IsTailPastLine()) {
        touchEnd(); // too late to hold
    } else {
        if (line) line->sortingOrder = heldLineOrder;
        if (lineEnd) lineEnd->sortingOrder = heldLineEndOrder;
        Sing(&Character::SingLongStart);
        if (IsForPlayers()) game.StartLoopTouchAnim(*this);
    }
    game.OnTouchedBox(*this);
    onTap.Invoke();
    return true;
}

void BoxBase::ShowJudgement() {
    boxState = Game().PlayBoxTouchedEffectText(*this);
    if (boxState == BonusState::PERFECT) Game().addTouchEffect(*this, true);
    Game().OnUpdateAccuracy();
}

void BoxBase::longTouchedBox(float length) {
    if (!canTouchLong()) return;
    holdLength = std::max(holdLength, length);
    if (IsForPlayers() && boxState == BonusState::PERFECT && length > lastHoldEffectLength + holdEffectLength) {
        lastHoldEffectLength = length;
        Game().addTouchEffect(*this, false);
        The<Device>().Pulse();
    }
    DrawTail(length);
}

void BoxBase::touchEnd() {
    if (!isTouched || isTouchEnded) return;
    GameController& game = Game();
    const bool wasHeld = canTouchLong();
    isTouchEnded = true;
    if (!isOpponent) {
        const int bonus = game.GetScoreTouchedBonus(boxState);
        game.AddScore(IsLongNote() ? ScoreOfLongNote(bonus, game.Difficulty(), holdLength, GameConfig::DEFAULT_BOX_SIZE)
                                   : ScoreOfShortNote(bonus, game.Difficulty(), BoostState::GetSpeedRate()));
    }
    if (wasHeld) {
        if (IsForPlayers()) game.StopLoopTouchAnime(*this);
        Sing(&Character::SingLongEnd);
        if (!isOpponent) game.HandleEndTouchSuccessNote(*this);
    }
    if (line) line->isVisible = false;
    if (lineEnd) lineEnd->isVisible = false;
}

// ---- looks

static void Show(const Ref<Sprite>& sprite, const Pictures& pictures, int lane, Color tint, bool isVisible) {
    if (!sprite) return;
    if (std::size_t(lane) < pictures.size()) sprite->picture = pictures[lane];
    sprite->color = tint.WithAlpha(sprite->color.a);
    sprite->isVisible = isVisible;
}

void BoxBase::ApplyLook() {
    const bool isMine = IsForPlayers();
    const Color tint = std::size_t(lane) < customColors.size() ? customColors[lane] : Color();
    Show(icon, isMine ? iconSpriteList : iconSpriteListOpponent, lane, tint, isShowNote);
    Show(line, isMine ? lineSpriteList : lineSpriteListOpponent, lane, tint, isShowNote);
    Show(lineEnd, isMine ? lineEndSpriteList : lineEndSpriteListOpponent, lane, tint, isShowNote);

    if (Game().isTwoZorbelMode) { // each player's notes stay in their half
        for (const auto& sprite : {icon, line, lineEnd}) {
            if (sprite) sprite->masking = Game().LineOf(*this).isRising ? Masking::Inside : Masking::Outside;
        }
    }

    // The template's order, not that of the last hold.
    if (!std::exchange(areOrdersKnown, true)) {
        if (icon) iconBaseOrder = icon->sortingOrder;
        if (line) lineBaseOrder = line->sortingOrder;
        if (lineEnd) lineEndBaseOrder = lineEnd->sortingOrder;
    }
    const int raise = boxBaseData->offsetSortingOrder + (isOpponent ? 0 : playerOrder);
    if (icon) icon->sortingOrder = iconBaseOrder + raise;
    if (line) line->sortingOrder = lineBaseOrder + raise;
    if (lineEnd) lineEnd->sortingOrder = lineEndBaseOrder + raise;
}

void BoxBase::SetHeight(float height) {
    sizeY = height;
    DrawTail(0);
}

// The tail lies away from the line: above a falling note, below a rising one. What was held is gone.
void BoxBase::DrawTail(float from) {
    const float way = Game().LineOf(*this).isRising ? -1 : 1;
    const float length = std::max(sizeY - from, 0.0f);
    if (line) {
        line->pivot = {0.5f, way > 0 ? 0.0f : 1.0f};
        line->size.y = length;
        line->object->position.y = way * from;
    }
    if (lineEnd) {
        lineEnd->isFlippedY = way < 0;
        lineEnd->object->position.y = way * (from + length);
    }
}

REGISTER(BoxBase)

}
