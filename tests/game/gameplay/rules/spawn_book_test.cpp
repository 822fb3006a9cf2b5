#include "game/gameplay/rules/spawn_book.h"
#include <gtest/gtest.h>

namespace turnsong {

using Verdict = SpawnBook::Verdict;

static DueNote Mine(float start, int lane, float length = 0) {
    return {.start = start, .length = length, .lane = lane, .isPlayer = true, .isLong = length > 0};
}

TEST(SpawnBook, NotesTooCloseOnALaneAreDropped) {
    SpawnBook book;
    const SpawnLimits limits{.sameLane = 0.1f};
    EXPECT_EQ(book.Enter(Mine(1, 0), limits).choice, Verdict::Shown);
    EXPECT_EQ(book.Enter(Mine(1.05f, 0), limits).choice, Verdict::Dropped);
    EXPECT_EQ(book.Enter(Mine(1.05f, 1), limits).choice, Verdict::Shown);
    EXPECT_EQ(book.Enter(Mine(2, 0, 2), limits).choice, Verdict::Shown);
    EXPECT_EQ(book.Enter(Mine(3, 0), limits).choice, Verdict::Dropped) << "lies inside a held note";
}

TEST(SpawnBook, OfTwoLongNotesThatOverlapTheFirstIsCut) {
    SpawnBook book;
    book.Enter(Mine(1, 2, 3), {});
    const Verdict second = book.Enter(Mine(3, 2, 3), {});
    EXPECT_EQ(second.choice, Verdict::Shown);
    EXPECT_TRUE(second.cutsLastOnLane);
    EXPECT_FALSE(book.Enter(Mine(7, 2, 3), {}).cutsLastOnLane);
}

TEST(SpawnBook, SpecialNotesKeepTheirOwnDistance) {
    SpawnBook book;
    const SpawnLimits limits{.anyLane = 0.5f, .special = 1};
    DueNote special = Mine(1, 0);
    special.isPlain = false;
    special.tag = "bomb";
    EXPECT_EQ(book.Enter(special, limits).choice, Verdict::Shown);
    EXPECT_EQ(book.Enter(Mine(1.2f, 1), limits).choice, Verdict::Dropped) << "too soon after any note";
    special.start = 1.6f, special.lane = 1;
    EXPECT_EQ(book.Enter(special, limits).choice, Verdict::Dropped);
    special.tag = "star";
    EXPECT_EQ(book.Enter(special, limits).choice, Verdict::Shown);
}

TEST(SpawnBook, TheOpponentsNotesHideWhileThePlayerIsBusy) {
    SpawnBook book;
    DueNote theirs{.start = 0.1f};
    EXPECT_EQ(book.Enter(theirs, {}).choice, Verdict::Shown);
    book.Enter(Mine(1, 0, 2), {});
    theirs.start = 3.4f;
    EXPECT_EQ(book.Enter(theirs, {}).choice, Verdict::Hidden);
    EXPECT_EQ(book.Enter(theirs, {.isDuel = true}).choice, Verdict::Shown);
    theirs.start = 3.6f;
    EXPECT_EQ(book.Enter(theirs, {}).choice, Verdict::Shown);
    EXPECT_EQ(book.Enter(theirs, {.showsOpponent = false}).choice, Verdict::Hidden);
}

}
