#include "game/gameplay/run/box_base.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/note_theme_data.h"

namespace turnsong {

constexpr int heldLineOrder = 99, heldLineEndOrder = 100; // a held tail is drawn over other notes
constexpr int playerOrder = 5;                            // the player's notes are drawn over the opponent's
constexpr float fadeWay = 0.6f;                           // units that a head travels while it fades in
constexpr float missedAlpha = 0.35f;
constexpr float noLength = 0.001f; // a sprite of length 0 would be as long as its picture

GameController& BoxBase::Game() const { return *GameController::THIS; }

NotePlace BoxBase::Place() const { return Game().LineOf(*this).PlaceOf(boxPosition.y, sizeY); }

void BoxBase::Begin() {
    isTouched = isTouchEnded = isTriggerPerfect = isTriggerMissed = false;
    holdLength = lastHoldEffectLength = 0;
    boxState = BonusState::BAD;
    // The singer sings all hidden notes, even those that the ghost would sing in a chord; see SubCharacter.
    if (!isShowNote) boxBaseData->isMainNote = true;
    ApplyLook();
    FollowLine();
    onInit.Invoke();
}

int BoxBase::TotalTouchedNotes() const {
    return IsLongNote() ? int(std::ceil(holdLength / GameConfig::DEFAULT_BOX_SIZE)) : 1;
}

bool BoxBase::IsMissed() const { return isTriggerMissed && !isTouched && isMustTouch && IsForPlayers(); }

bool BoxBase::IsForPlayers() const { return !isOpponent || Game().isTwoZorbelMode; }

// ---- looks

void BoxBase::HideHead() {
    if (icon) icon->isVisible = false;
}

void BoxBase::RaiseTail() {
    if (line) line->sortingOrder = heldLineOrder;
    if (lineEnd) lineEnd->sortingOrder = heldLineEndOrder;
}

void BoxBase::HideTail() {
    if (line) line->isVisible = false;
    if (lineEnd) lineEnd->isVisible = false;
    if (lineObj) lineObj->SetActive(false);
}

using MovingPictures = std::vector<SpriteListData>;

static void ShowPicture(const Ref<Sprite>& part, int lane, const Pictures& still, const MovingPictures* moving) {
    if (!part) return;
    auto* animation = part->object->Get<ImageAnimate>();
    if (animation && moving && std::size_t(lane) < moving->size())
        return animation->UpdateSpriteList((*moving)[lane].sprites);
    if (animation) animation->Stop();
    if (std::size_t(lane) < still.size()) part->picture = still[lane];
}

void BoxBase::ShowPictures(bool isMine) {
    const auto* lists = object->Get<NoteSpriteList>();
    const auto moving = [&](MovingPictures NoteSpriteList::* mine, MovingPictures NoteSpriteList::* theirs) {
        return lists ? &(lists->*(isMine ? mine : theirs)) : nullptr;
    };
    using Lists = NoteSpriteList;
    ShowPicture(icon, lane, isMine ? iconSpriteList : iconSpriteListOpponent,
                moving(&Lists::iconSpriteList, &Lists::iconSpriteListOpponent));
    ShowPicture(line, lane, isMine ? lineSpriteList : lineSpriteListOpponent,
                moving(&Lists::lineSpriteList, &Lists::lineSpriteListOpponent));
    ShowPicture(lineEnd, lane, isMine ? lineEndSpriteList : lineEndSpriteListOpponent,
                moving(&Lists::lineEndSpriteList, &Lists::lineEndSpriteListOpponent));
}

void BoxBase::ApplyLook() {
    ShowPictures(IsForPlayers());
    const Color tint = std::size_t(lane) < customColors.size() ? customColors[lane] : Color();
    for (const auto& sprite : {icon, line, lineEnd}) {
        if (!sprite) continue;
        sprite->color = tint.WithAlpha(sprite->color.a);
        sprite->isVisible = isShowNote;
    }
    if (lineObj) lineObj->SetActive(isShowNote);

    if (Game().isTwoZorbelMode) { // each player's notes are only visible in that player's half of the screen
        for (const auto& sprite : {icon, line, lineEnd}) {
            if (sprite) sprite->masking = Game().LineOf(*this).isRising ? Masking::Inside : Masking::Outside;
        }
    }

    // Stores the template's values only the first time. RaiseTail and FollowLine change them later, and the object is
    // reused for other notes.
    if (!std::exchange(areLooksKnown, true)) {
        if (icon) iconBaseOrder = icon->sortingOrder, iconBaseAlpha = icon->color.a;
        if (line) lineBaseOrder = line->sortingOrder, lineBaseAlpha = line->color.a;
        if (lineEnd) lineEndBaseOrder = lineEnd->sortingOrder;
    }
    const int raise = boxBaseData->offsetSortingOrder + (isOpponent ? 0 : playerOrder);
    if (icon) icon->sortingOrder = iconBaseOrder + raise;
    if (line) line->sortingOrder = lineBaseOrder + raise;
    if (lineEnd) lineEnd->sortingOrder = lineEndBaseOrder + raise;
}

void BoxBase::SetLength(float itsSeconds, float speed) {
    seconds = itsSeconds;
    sizeY = seconds * speed;
    DrawTail();
}

void BoxBase::FollowLine() {
    boxPosition = object->WorldPosition();
    const float fadedIn = std::clamp(Game().LineOf(*this).Travelled(boxPosition.y) / fadeWay, 0.0f, 1.0f);
    const float strength = IsMissed() ? missedAlpha : 1;
    if (icon) icon->color.a = iconBaseAlpha * strength * fadedIn;
    // The tail stays invisible until the head is opaque, because it would show through the head.
    if (line) line->color.a = fadedIn < 1 ? 0 : lineBaseAlpha * strength;
    DrawTail();
}

// The tail points away from the judgement line: up for a falling note, down for a rising one. It grows while it enters
// the screen, with the round end always at its tip. While the note is held, only the part that hasn't passed the
// judgement line yet is drawn.
void BoxBase::DrawTail() {
    if (!line) return;
    const JudgementLine& lane = Game().LineOf(*this);
    const float way = lane.isRising ? -1 : 1;
    const float from = canTouchLong() ? -lane.Ahead(boxPosition.y) : 0;
    const float to = std::min(sizeY, lane.Travelled(boxPosition.y));
    line->isFlippedY = way < 0;
    line->size.y = std::max(to - from, noLength);
    line->pivot.y = (way > 0 ? -from : to) / line->size.y; // keeps the object at the head, where tiling begins
    if (!lineEnd) return;
    lineEnd->object->scale.y = std::copysign(lineEnd->object->scale.y, way); // mirrors its pivot, too
    lineEnd->color.a = line->color.a;
    lineEnd->object->position.y = way * std::max(from, to);
}

REGISTER(BoxBase)

}
