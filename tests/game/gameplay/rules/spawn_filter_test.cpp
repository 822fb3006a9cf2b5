#include "game/gameplay/rules/spawn_filter.h"
#include <gtest/gtest.h>

namespace turnsong {

using Verdict = SpawnFilter::Verdict;

static DueNote Mine(float start, int lane, float length = 0) {
    return {.start = start, .length = length, .lane = lane, .isPlayer = true, .isLong = length > 0};
}

TEST(SpawnFilter, NotesTooCloseOnALaneAreDropped) {
    SpawnFilter filter;
    const SpawnLimits limits{.sameLane = 0.1f};
    EXPECT_EQ(filter.Decide(Mine(1, 0), limits).choice, Verdict::Shown);
    EXPECT_EQ(filter.Decide(Mine(1.05f, 0), limits).choice, Verdict::Dropped);
    EXPECT_EQ(filter.Decide(Mine(1.05f, 1), limits).choice, Verdict::Shown);
    EXPECT_EQ(filter.Decide(Mine(2, 0, 2), limits).choice, Verdict::Shown);
    EXPECT_EQ(filter.Decide(Mine(3, 0), limits).choice, Verdict::Dropped) << "lies inside a held note";
}

TEST(SpawnFilter, OfTwoLongNotesThatOverlapTheFirstIsCut) {
    SpawnFilter filter;
    filter.Decide(Mine(1, 2, 3), {});
    const Verdict second = filter.Decide(Mine(3, 2, 3), {});
    EXPECT_EQ(second.choice, Verdict::Shown);
    EXPECT_TRUE(second.cutsLastOnLane);
    EXPECT_FALSE(filter.Decide(Mine(7, 2, 3), {}).cutsLastOnLane);
}

TEST(SpawnFilter, SpecialNotesKeepTheirOwnDistance) {
    SpawnFilter filter;
    const SpawnLimits limits{.anyLane = 0.5f, .special = 1};
    DueNote special = Mine(1, 0);
    special.isPlain = false;
    special.tag = "bomb";
    EXPECT_EQ(filter.Decide(special, limits).choice, Verdict::Shown);
    EXPECT_EQ(filter.Decide(Mine(1.2f, 1), limits).choice, Verdict::Dropped) << "too soon after any note";
    special.start = 1.6f, special.lane = 1;
    EXPECT_EQ(filter.Decide(special, limits).choice, Verdict::Dropped);
    special.tag = "star";
    EXPECT_EQ(filter.Decide(special, limits).choice, Verdict::Shown);
    special.tag = "heart";
    EXPECT_EQ(filter.Decide(special, limits).choice, Verdict::Dropped) << "it would cover the star";
}

TEST(SpawnFilter, AnOpponentsNoteIsRedundantIfAnotherOneCoversIt) {
    SpawnFilter filter;
    EXPECT_FALSE(filter.IsRedundant({.start = 1, .length = 2}));
    EXPECT_TRUE(filter.IsRedundant({.start = 1, .length = 2}));
    EXPECT_TRUE(filter.IsRedundant({.start = 1, .length = 1}));
    EXPECT_FALSE(filter.IsRedundant({.start = 1, .length = 1, .isPlain = false})) << "it may look different";
    EXPECT_FALSE(filter.IsRedundant({.start = 1, .length = 3})) << "it is heard longer";
    EXPECT_FALSE(filter.IsRedundant({.start = 1, .length = 1, .lane = 2}));
    EXPECT_FALSE(filter.IsRedundant({.start = 2}));
}

TEST(SpawnFilter, TheOpponentsNotesHideWhileThePlayerIsBusy) {
    SpawnFilter filter;
    DueNote theirs{.start = 0.1f};
    EXPECT_EQ(filter.Decide(theirs, {}).choice, Verdict::Shown);
    filter.Decide(Mine(1, 0, 2), {});
    theirs.start = 3.4f;
    EXPECT_EQ(filter.Decide(theirs, {}).choice, Verdict::Hidden);
    EXPECT_EQ(filter.Decide(theirs, {.isDuel = true}).choice, Verdict::Shown);
    theirs.start = 3.6f;
    EXPECT_EQ(filter.Decide(theirs, {}).choice, Verdict::Shown);
    EXPECT_EQ(filter.Decide(theirs, {.showsOpponent = false}).choice, Verdict::Hidden);
}

}
