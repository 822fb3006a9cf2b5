#include "game/gameplay/rules/note_place.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(NotePlace, KnowsWhetherATouchCanHitTheNote) {
    const TouchReach reach; // a short note is 1.6 high, the margin 1.5
    const struct {
        float ahead, height;
        bool isOn, isNear, hasPassed;
    } cases[] = {
        {0.8f, 1.6f, true, true, false},    // the head's edge on the line
        {0.81f, 1.6f, false, true, false},  // a little early
        {1.51f, 1.6f, false, false, false}, // too early
        {-2.29f, 1.6f, false, true, false}, // a little late
        {-2.31f, 1.6f, false, false, true}, // missed
        {-4, 5, true, true, false},         // the middle of a long note
        {-4.3f, 5, false, false, false},    // a long note just past the line can't be pressed, but isn't missed yet
        {-5.71f, 5, false, false, true},    // a long note is missed after the late margin
    };
    for (const auto& c : cases) {
        const NotePlace place{c.ahead, c.height};
        EXPECT_EQ(place.IsOnLine(reach), c.isOn) << c.ahead;
        EXPECT_EQ(place.IsNearLine(reach), c.isNear) << c.ahead;
        EXPECT_EQ(place.HasPassed(reach), c.hasPassed) << c.ahead;
    }
}

TEST(NotePlace, ATailOfExactlyTheLongHeightIsLong) {
    EXPECT_TRUE((NotePlace{0, 2.8f}.IsLong()));
    EXPECT_FALSE((NotePlace{0, 2.79f}.IsLong()));
    EXPECT_TRUE((NotePlace{-5, 5}.IsTailPastLine()));
    EXPECT_FALSE((NotePlace{-4.9f, 5}.IsTailPastLine()));
}

}
