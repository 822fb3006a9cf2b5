#pragma once
#include "engine/scene/object.h"
#include "game/gameplay/rules/note_place.h"
#include <limits>

namespace turnsong {
using namespace engine;

// One judgement line and the lanes that lead to it. Handles falling and rising notes alike, so a mode with another
// layout only has to set up its lines.
class JudgementLine {
public:
    bool isRising = false;          // notes come from below
    Ref<Object> container;          // parent of the notes
    Ref<Object> entry, exit;        // where notes enter and leave the screen
    std::vector<Ref<Object>> lanes; // where notes appear, from left to right

    float height = 0;                 // world height of the line; its receptors may still be sliding there
    float lead = 0;                   // units that notes travel from the moment that is judged to the one that is drawn
    int row = 0;                      // index of the receptor row on this line
    std::vector<int> receptorRows{0}; // indices of the rows that react to touches on this line

    // Touches between these world heights belong to this line. Where two lines meet, the first one gets the touch.
    float touchesFrom = -std::numeric_limits<float>::infinity(), touchesTo = 0;

    // Moves the container to this song time. A note that was placed at HeightFor(t, boxSpeed) reaches the line at the
    // time t, whatever the speed and the height of the line.
    void Scroll(double time, float boxSpeed);
    float HeightFor(double time, float boxSpeed) const; // y within the container for a note at this time

    // Units from the line to a note, as drawn. Negative past the line.
    float Ahead(float noteHeight) const { return Way(noteHeight - height); }
    float Travelled(float noteHeight) const; // units that a note has travelled on the screen
    float Distance() const;                  // units from where notes appear to the line
    NotePlace PlaceOf(float noteHeight, float noteLength) const;
    bool HasLeft(float noteHeight, float noteLength) const;
    // True if the note's head is on the screen.
    bool IsOnScreen(float noteHeight) const { return !HasLeft(noteHeight, 0) && Travelled(noteHeight) >= 0; }
    bool Takes(Vec2 touch) const { return touch.y >= touchesFrom && touch.y <= touchesTo; }
    int LaneAt(float x) const; // index of the nearest lane; -1 if there are none

private:
    float Way(float distance) const { return isRising ? -distance : distance; }
};

}
