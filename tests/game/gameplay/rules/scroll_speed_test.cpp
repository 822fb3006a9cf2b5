#include "game/gameplay/rules/scroll_speed.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(ScrollSpeed, ChangesEvenlyOverItsTime) {
    ScrollSpeed speed;
    speed.SetDistance(10);
    speed.SetSpeed(5);
    EXPECT_EQ(speed.timeMoving, 2);
    speed.ChangeSpeedTo(10, 1);
    EXPECT_TRUE(speed.StepSpeed(0.5f));
    EXPECT_FLOAT_EQ(speed.boxSpeed, 7.5f);
    speed.StepSpeed(0.75f);
    EXPECT_FLOAT_EQ(speed.boxSpeed, 10);
    EXPECT_EQ(speed.timeMoving, 1);
    EXPECT_FALSE(speed.StepSpeed(0.5f));
}

TEST(ScrollSpeed, NotesNeverStandStill) {
    ScrollSpeed speed;
    speed.SetDistance(10);
    speed.ChangeSpeedTo(-3, 0);
    EXPECT_GT(speed.boxSpeed, 0);
}

TEST(ScrollSpeed, RateIsTruncatedNotRounded) {
    ScrollSpeed speed;
    speed.SetSpeed(12.49f);
    EXPECT_FLOAT_EQ(speed.GetSpeedRate(), 1.9f);
}

TEST(StartSpeed, KeepsTheStagesLeastSpeed) {
    EXPECT_FLOAT_EQ((StartSpeed{.songFactor = 0.8f, .minRate = 1.2f}.Get()), 7.5f);
    EXPECT_FLOAT_EQ((StartSpeed{.chartOffset = 1.25f, .songFactor = 2, .boostRate = 0.8f}.Get()), 12);
}

}
