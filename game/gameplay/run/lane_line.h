#pragma once
#include "engine/scene/object.h"
#include "game/gameplay/rules/note_place.h"
#include <limits>

namespace turnsong {
using namespace engine;

// One judgement line and the notes that come to it. It answers every question of place, for notes that fall and
// for notes that rise, so a mode with another layout only lays out its lines anew.
class LaneLine {
public:
    bool isRising = false;          // notes come from below
    Ref<Object> container;          // carries the notes
    Ref<Object> entry, exit;        // where notes come onto the screen and leave it
    std::vector<Ref<Object>> lanes; // where notes appear, from left to right

    float height = 0;                 // of the line in the world; its receptors may still be on their way there
    float lead = 0;                   // by which notes are drawn ahead of the moment that is judged
    int row = 0;                      // of the game's receptors, that which lies on the line
    std::vector<int> receptorRows{0}; // those that answer when a lane of this line is touched

    // World heights between which touches are taken by this line; where two meet, by the first of them.
    float touchesFrom = -std::numeric_limits<float>::infinity(), touchesTo = 0;

    // The container moves so that a note that was placed for a time reaches the line at that time, wherever the
    // line is and however fast notes travel.
    void Scroll(double time, float boxSpeed);
    float HeightFor(double time, float boxSpeed) const; // of such a note, within the container

    float Ahead(float noteHeight) const { return Way(noteHeight - height); } // of the line, as it is drawn
    float CameIn(float noteHeight) const;                                    // units since it came onto the screen
    float Distance() const;                                                  // from where notes appear to the line
    NotePlace PlaceOf(float noteHeight, float noteLength) const;
    bool HasLeft(float noteHeight, float noteLength) const;
    bool IsOnScreen(float noteHeight) const { return !HasLeft(noteHeight, 0) && CameIn(noteHeight) >= 0; } // its head
    bool Takes(Vec2 touch) const { return touch.y >= touchesFrom && touch.y <= touchesTo; }
    int LaneAt(float x) const; // the nearest; -1 without lanes

private:
    float Way(float distance) const { return isRising ? -distance : distance; }
};

}
