#include "game/gameplay/run/box_base.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr int heldLineOrder = 99, heldLineEndOrder = 100; // a held tail lies over other notes
constexpr int playerOrder = 5;                            // the player's notes lie over the opponent's
constexpr float fadeWay = 0.6f;                           // units in which a head fades in
constexpr float noLength = 0.001f;                        // a sprite without any takes its picture's

GameController& BoxBase::Game() const { return *GameController::THIS; }

NotePlace BoxBase::Place() const { return Game().LineOf(*this).PlaceOf(boxPosition.y, sizeY); }

void BoxBase::Begin() {
    isTouched = isTouchEnded = isTriggerPerfect = isTriggerMissed = false;
    holdLength = lastHoldEffectLength = 0;
    boxState = BonusState::BAD;
    if (!isShowNote) boxBaseData->isMainNote = true; // no ghosts sing what isn't seen
    ApplyLook();
    FollowLine();
    onInit.Invoke();
}

int BoxBase::TotalTouchedNotes() const {
    return IsLongNote() ? int(std::ceil(holdLength / GameConfig::DEFAULT_BOX_SIZE)) : 1;
}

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
}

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
    if (!std::exchange(areLooksKnown, true)) {
        if (icon) iconBaseOrder = icon->sortingOrder, iconBaseAlpha = icon->color.a;
        if (line) lineBaseOrder = line->sortingOrder;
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
    const float cameIn = Game().LineOf(*this).CameIn(boxPosition.y);
    if (icon) icon->color.a = iconBaseAlpha * std::clamp(cameIn / fadeWay, 0.0f, 1.0f);
    DrawTail();
}

// A held pattern goes on moving with its note. What is too much of it lies behind the receptor.
static float InWholeTiles(float length, const Sprite& pattern) {
    const float tile = pattern.picture->Units().y;
    return std::floor(length / tile) * tile;
}

// The tail lies away from the line: above a falling note, below a rising one. It comes out of where notes appear, and
// while it is held it ends in its receptor.
void BoxBase::DrawTail() {
    if (!line) return;
    const LaneLine& lane = Game().LineOf(*this);
    const float way = lane.isRising ? -1 : 1;
    float from = canTouchLong() ? -lane.Ahead(boxPosition.y) : 0;
    if (line->isTiled && line->picture) from = InWholeTiles(from, *line);
    const float cameIn = lane.CameIn(boxPosition.y), to = std::min(sizeY, cameIn);
    line->pivot = {0.5f, way > 0 ? 0.0f : 1.0f};
    line->isFlippedY = way < 0; // a pattern begins at the head
    line->size.y = std::max(to - from, noLength);
    line->object->position.y = way * from;
    if (!lineEnd) return;
    lineEnd->isFlippedY = way < 0;
    lineEnd->color.a = cameIn < sizeY ? 0 : line->color.a;
    lineEnd->object->position.y = way * std::max(from, to);
}

REGISTER(BoxBase)

}
