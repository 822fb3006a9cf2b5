#include "game/gameplay/music/note_feed.h"
#include <gtest/gtest.h>

namespace turnsong {

static BoxBaseDataPtr Note(float start, bool isPlayer = true) {
    auto note = std::make_shared<BoxBaseData>();
    note->start_time = start;
    note->mustHitSection = isPlayer;
    return note;
}

class NoteFeedTest : public testing::Test {
protected:
    NoteFeed feed;

    NoteFeedTest() { feed.Begin({Note(1), Note(2), Note(2), Note(3, false), Note(4, false), Note(5)}); }

    std::vector<float> Take(float time) {
        std::vector<float> starts;
        while (const auto note = feed.GetNextNote(time)) starts.push_back(note->start_time);
        return starts;
    }
};

TEST_F(NoteFeedTest, HandsOutEachNoteOnceWhenItIsDue) {
    EXPECT_EQ(Take(0.9f), std::vector<float>{});
    EXPECT_EQ(Take(2), (std::vector<float>{1, 2, 2}));
    EXPECT_EQ(Take(2), std::vector<float>{});
    feed.SkipTo(4);
    EXPECT_EQ(Take(10), std::vector<float>{5});
}

TEST_F(NoteFeedTest, ASeekBackHandsOutLaterNotesAgain) {
    Take(10);
    feed.SeekTo(2);
    EXPECT_EQ(Take(10), (std::vector<float>{3, 4, 5}));
}

TEST_F(NoteFeedTest, FindsWhereTheSingersChange) {
    EXPECT_EQ(feed.GetNoteByTime(1, NoteSide::Any)->start_time, 2);
    EXPECT_EQ(feed.GetNextNoteSwap(0, NoteSide::Player)->start_time, 3);
    EXPECT_EQ(feed.GetNextNoteSwap(3.5f, NoteSide::Any)->start_time, 5);
    EXPECT_EQ(feed.GetNextNoteSwap(4.5f, NoteSide::Any), nullptr);
}

TEST(GetMaxNoteByTag, CountsNotesThatCanBeOnTheScreenAtOnce) {
    const Notes notes{Note(0), Note(0.1f), Note(0.2f), Note(5)};
    EXPECT_EQ(GetMaxNoteByTag(notes, "", NoteLength::Short, 0.5f), 4);
    EXPECT_EQ(GetMaxNoteByTag(notes, "", NoteLength::Long, 0.5f), 2);
    EXPECT_EQ(GetMaxNoteByTag(notes, "bomb", NoteLength::Any, 0.5f), 2);
}

}
