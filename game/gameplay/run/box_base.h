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

// A note on a lane: what it looks like, and what has happened to it. Short ones are touched, long ones are held until
// their tail has passed the line. Where it stands is told by its line, and what a touch does by the game: see
// lane_game_play.cpp.
class BoxBase : public PoolItemComponent {
public:
    // ---- set in the template. Pictures are for the lanes 0 to 3
    Pictures iconSpriteList, iconSpriteListOpponent;       // of the head
    Pictures lineSpriteList, lineSpriteListOpponent;       // of the tail
    Pictures lineEndSpriteList, lineEndSpriteListOpponent; // of its end
    Ref<Sprite> icon, line, lineEnd;                       // a short note has only the head
    std::vector<Color> customColors;                       // a tint for each lane
    TemplateWith<"TouchEffect"> touchEffTemplate;
    TemplateWith<"TextScoreBonusEffect"> textScoreBonusEffectTemplate;
    bool isMustTouch = true;         // else it is neither missed nor played by itself
    bool isMustTouchExactly = false; // a touch beside it doesn't count
    int priorityCheckTouch = 10;     // of two notes under a finger, the lower one is touched
    EventList onInit, onPerfectLine, onMiss, onTap;

    // ---- this note
    BoxBaseDataPtr boxBaseData;
    int boxID = 0;      // counts up from 1
    int previousID = 0; // of the note that came before it
    int lane = 0;
    int lineIndex = 0; // the game's line that it comes to
    bool isOpponent = false;
    bool isShowNote = true; // a hidden one is sung like any other
    float seconds = 0;      // that it lasts
    float sizeY = 0;        // its height, in units: the faster notes travel, the longer it is
    Vec3 boxPosition;       // of its head in the world, as of this frame

    // ---- what happened to it
    bool isTouched = false, isTouchEnded = false;
    bool isTriggerPerfect = false;  // it has reached the line
    bool isTriggerMissed = false;   // it was too late for a touch
    float holdLength = 0;           // units that were held
    float lastHoldEffectLength = 0; // of them, when the last splash came
    BonusState boxState = BonusState::BAD;

    bool IsLongNote() const { return sizeY >= NotePlace::longHeight; }
    bool canTouchLong() const { return isTouched && !isTouchEnded && IsLongNote(); }
    bool IsMissed() const;
    bool IsOnLane() const { return object->IsActive(); }
    bool IsForPlayers() const;     // touched by hand, not by the game
    NotePlace Place() const;       // to its line
    int TotalTouchedNotes() const; // a long one counts for as many short ones as were held

    void Begin();                               // all fields above but the last group are set
    void SetLength(float seconds, float speed); // a long note can be cut later
    void FollowLine();                          // which has moved: each frame

    void ShowPictures(bool isMine); // those of its lane
    void HideHead();
    void RaiseTail(); // over other notes, while it is held
    void HideTail();

private:
    GameController& Game() const;
    void ApplyLook();
    void DrawTail();

    int iconBaseOrder = 0, lineBaseOrder = 0, lineEndBaseOrder = 0;
    float iconBaseAlpha = 1, lineBaseAlpha = 1;
    bool areLooksKnown = false; // those of the template

    FIELDS(BoxBase, PoolItemComponent, iconSpriteList, iconSpriteListOpponent, lineSpriteList, lineSpriteListOpponent,
           lineEndSpriteList, lineEndSpriteListOpponent, icon, line, lineEnd, customColors, touchEffTemplate,
           textScoreBonusEffectTemplate, isMustTouch, isMustTouchExactly, priorityCheckTouch, onInit, onPerfectLine,
           onMiss, onTap)
};

}
