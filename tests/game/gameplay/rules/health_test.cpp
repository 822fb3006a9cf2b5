#include "game/gameplay/rules/health.h"
#include <gtest/gtest.h>

namespace turnsong {

static Health With(float health, float maximum = 30) {
    Health h;
    h.Begin(maximum);
    h.currentHealth = health;
    return h;
}

TEST(Health, FifteenMissesEndARun) {
    Health health;
    health.Begin(30);
    int misses = 0;
    for (; !health.IsDead(); ++misses) health.Lose(1, 0);
    EXPECT_EQ(misses, 15);
}

TEST(Health, LossesStopAtTheirMinimum) {
    const struct {
        float before, amount;
        int minimum;
        float after;
    } cases[] = {
        {20, 100, 5, 5},   // stops at the minimum
        {3.7f, 1, 5, 3},   // 3.7 is already below the minimum of 5, so it can only drop to 3
        {10, 100, -1, -1}, // the minimum may be negative
        {28, -4, 0, 30},   // a negative loss heals, up to the maximum
        {15, 20, 0, 0},
    };
    for (const auto& c : cases) {
        Health health = With(c.before);
        health.Lose(c.amount, c.minimum);
        EXPECT_FLOAT_EQ(health.currentHealth, c.after) << c.before << " - " << c.amount;
    }
}

TEST(Health, StaysBetweenNothingAndTheMaximum) {
    Health health = With(15);
    for (int i = 0; i < 20; ++i) health.Gain(1);
    EXPECT_EQ(health.currentHealth, 30);
    health = With(15);
    health.healthIncreaseRatio = 2;
    health.Gain(3);
    EXPECT_EQ(health.currentHealth, 21);
    health.SetMaximum(10);
    EXPECT_EQ(health.currentHealth, 10);
    health.Lose(999);
    EXPECT_EQ(health.currentHealth, 0);
}

}
