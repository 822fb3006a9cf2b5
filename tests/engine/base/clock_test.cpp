#include "engine/base/clock.h"
#include "engine/base/text.h"
#include <gtest/gtest.h>

namespace engine {

TEST(Clock, AfterRunByHandAllTimesAdvanceOnlyWithTheFrames) {
    Clock clock;
    clock.RunByHand(*ReadDate("2026-12-31T23:59:50Z"));
    clock.SetUtcOffset(std::chrono::hours(7));
    clock.scale = 0.5f;
    clock.Advance(0.1);
    EXPECT_DOUBLE_EQ(clock.game, 0.05);
    EXPECT_DOUBLE_EQ(clock.unscaled, 0.1);
    clock.Advance(10); // a long frame counts as at most 0.25 s, so that the game doesn't jump
    EXPECT_DOUBLE_EQ(clock.delta, 0.125);
    EXPECT_DOUBLE_EQ(clock.unscaledDelta, 0.25);
    EXPECT_DOUBLE_EQ(clock.Real(), 10.1);
    EXPECT_EQ(StoreDate(clock.UtcNow()), "2027-01-01T00:00:00Z");
    EXPECT_EQ(StoreDate(clock.LocalNow()), "2027-01-01T07:00:00Z");
}

}
