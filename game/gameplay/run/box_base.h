#pragma once
#include "engine/draw/drawable.h"
#include "engine/scene/event_list.h"
#include "engine/scene/template.h"
#include "game/catalogue/box_base_data.h"
#include "game/core/objects/game_object_pool.h"
#include "game/core/objects/image_animate.h"
#include "game/gameplay/rules/judging.h"
#include "game/gameplay/rules/note_place.h"

namespace turnsong {

class GameController;

// A note on a lane: its look and its state. Short notes are tapped; long notes are held until their tail has passed the
// line. JudgementLine computes where a note is, and lane_game_play.cpp shows what a touch does.
class BoxBase : public PoolItemComponent {
public:
    // ---- set in the template. Lists of pictures have one for each of the lanes 0 to 3
    Pictures iconSpriteList, iconSpriteListOpponent;       // the head
    Pictures lineSpriteList, lineSpriteListOpponent;       // the tail
    Pictures lineEndSpriteList, lineEndSpriteListOpponent; // the end of the tail
    Ref<Sprite> icon, line, lineEnd;                       // short notes have only the icon
    Ref<Object> lineObj;                                   // shown and hidden with the tail; can be null
    std::vector<Color> customColors;                       // a tint for each lane
    TemplateWith<"TouchEffect"> touchEffTemplate;
    TemplateWith<"TextScoreBonusEffect"> textScoreBonusEffectTemplate;
    bool isMustTouch = true;         // if false, it can't be missed, and auto-play and computer opponents don't hit it
    bool isMustTouchExactly = false; // no tolerance: the note must be on its line, and the touch in its lane
    int priorityCheckTouch = 10;     // if a touch can hit several notes, the lowest value wins
    EventList onInit, onPerfectLine, onMiss, onTap;

    // ---- this note
    BoxBaseDataPtr boxBaseData;
    int boxID = 0;      // counts up from 1
    int previousID = 0; // boxID of the last isMustTouch note before this one
    int lane = 0;
    int lineIndex = 0; // index in LaneGame::lines
    bool isOpponent = false;
    bool isShowNote = true; // hidden notes are sung, too
    float seconds = 0;      // duration
    float sizeY = 0;        // height in units; grows with the scroll speed
    Vec3 boxPosition;       // world position of the head in this frame

    // ---- what happened to it
    bool isTouched = false, isTouchEnded = false;
    bool isTriggerPerfect = false;  // it has reached the line
    bool isTriggerMissed = false;   // it has passed the line too far to be touched
    float holdLength = 0;           // length of the part that was held, in units
    float lastHoldEffectLength = 0; // holdLength at the last splash
    BonusState boxState = BonusState::BAD;

    bool IsLongNote() const { return sizeY >= NotePlace::longHeight; }
    bool canTouchLong() const { return isTouched && !isTouchEnded && IsLongNote(); }
    bool IsMissed() const;
    bool IsOnLane() const { return object->IsActive(); }
    bool IsForPlayers() const;     // false for notes of a computer opponent
    NotePlace Place() const;       // relative to its line
    int TotalTouchedNotes() const; // a long note counts as several short ones, by how long it was held

    // Resets a note from the pool. Before this, set its boxBaseData, lane, lineIndex, isOpponent and isShowNote.
    void Begin();
    void SetLength(float seconds, float speed); // a second call can shorten a long note
    void FollowLine();                          // call it in each frame, after JudgementLine::Scroll

    void ShowPictures(bool isMine); // uses the pictures of its lane, from the player's lists or the opponent's
    void HideHead();
    void RaiseTail(); // draws the tail over other notes while it is held
    void HideTail();

private:
    GameController& Game() const;
    void ApplyLook();
    void DrawTail();

    int iconBaseOrder = 0, lineBaseOrder = 0, lineEndBaseOrder = 0;
    float iconBaseAlpha = 1, lineBaseAlpha = 1;
    bool areLooksKnown = false; // the fields above contain the template's values

    FIELDS(BoxBase, PoolItemComponent, iconSpriteList, iconSpriteListOpponent, lineSpriteList, lineSpriteListOpponent,
           lineEndSpriteList, lineEndSpriteListOpponent, icon, line, lineEnd, lineObj, customColors, touchEffTemplate,
           textScoreBonusEffectTemplate, isMustTouch, isMustTouchExactly, priorityCheckTouch, onInit, onPerfectLine,
           onMiss, onTap)
};

}
