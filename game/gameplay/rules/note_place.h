#pragma once

namespace turnsong {

// How close to a note a touch must be to hit it, in world units.
struct TouchReach {
    static constexpr float halfLane = 0.79f;
    static constexpr float besideLane = 0.3f; // added to half a lane if a touch hits no note exactly

    float boxSize = 1.6f; // length of a short note
    float margin = 1.5f;  // tolerance before and after a note; grows with the scroll speed
};

// The position of a note relative to its judgement line, in world units. It works the same for falling and rising
// notes.
struct NotePlace {
    static constexpr float longHeight = 2.8f; // notes of at least this height are long notes, which must be held

    float ahead = 0;  // distance from the line to the middle of the head; negative once it has passed
    float height = 0; // length including the tail, which follows the head

    bool IsLong() const { return height >= longHeight; }
    bool HasReachedLine() const { return ahead <= 0; }
    bool IsTailPastLine() const { return ahead + height <= 0; }

    bool IsOnLine(const TouchReach&) const;   // the line is within the note
    bool IsNearLine(const TouchReach&) const; // the same with a margin; a long note has one only before its head
    bool HasPassed(const TouchReach&) const;  // too late for any touch: if it is untouched, it counts as missed
};

}
