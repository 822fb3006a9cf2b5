#include "game/gameplay/rules/note_place.h"
#include <algorithm>

namespace turnsong {

// Distance from the middle of a note's head to the end of its tail.
static float Tail(float height, const TouchReach& reach) {
    const float halfBox = reach.boxSize * 0.5f;
    return std::max(halfBox, height - halfBox);
}

bool NotePlace::IsOnLine(const TouchReach& reach) const {
    return ahead <= reach.boxSize * 0.5f && ahead >= -Tail(height, reach);
}

bool NotePlace::IsNearLine(const TouchReach& reach) const {
    const float late = IsLong() ? 0 : reach.margin;
    return ahead <= reach.margin && ahead >= -late - Tail(height, reach);
}

bool NotePlace::HasPassed(const TouchReach& reach) const { return ahead + Tail(height, reach) + reach.margin < 0; }

}
