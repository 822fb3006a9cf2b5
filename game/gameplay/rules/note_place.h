#pragma once

namespace turnsong {

// How near to a note a touch has to be, in units. Half a lane is 0.79 wide.
struct TouchReach {
    static constexpr float halfLane = 0.79f;
    static constexpr float besideLane = 0.3f; // more, for a touch that meets no note exactly

    float boxSize = 1.6f; // height of a short note
    float margin = 1.5f;  // before and after a note, grows with the scroll speed
};

// A note as its line sees it: the same for notes that fall and for notes that rise.
struct NotePlace {
    static constexpr float longHeight = 2.8f; // notes of this height and more are held

    float ahead = 0;  // from the line to the head; below 0 when the head has passed
    float height = 0; // with its tail, which follows the head

    bool IsLong() const { return height >= longHeight; }
    bool HasReachedLine() const { return ahead <= 0; }
    bool IsTailPastLine() const { return ahead + height <= 0; }

    bool IsOnLine(const TouchReach&) const;   // the line lies within the note
    bool IsNearLine(const TouchReach&) const; // or a margin before or after it
    bool HasPassed(const TouchReach&) const;  // too late for any touch: an untouched note is missed
};

}
