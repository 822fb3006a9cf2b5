#include "game/gameplay/music/excerpt.h"
#include "game/gameplay/music/note_feed.h"
#include <gtest/gtest.h>

namespace turnsong {

class ExcerptTest : public testing::Test {
protected:
    NoteFeed feed;
    const NoteAfter opponentBegins = [this](float time) { return feed.GetNextNoteSwap(time, NoteSide::Player); };
    const NoteAfter singersChange = [this](float time) { return feed.GetNextNoteSwap(time, NoteSide::Any); };

    ExcerptTest() {
        Notes notes;
        for (const float start : {14, 18, 49, 53}) {
            notes.push_back(std::make_shared<BoxBaseData>());
            notes.back()->start_time = start;
            notes.back()->mustHitSection = start == 14 || start == 49;
        }
        feed.Begin(notes);
    }

    void ExpectPart(float from, float songLength, float start, float end) {
        const Excerpt part = ExcerptFrom(from, 30, songLength, opponentBegins, singersChange);
        EXPECT_EQ(part.start, start) << "from " << from;
        EXPECT_EQ(part.end, end) << "from " << from;
    }
};

TEST_F(ExcerptTest, BeginsAndEndsWhereSingersChange) { ExpectPart(13, 90, 18, 53); }

TEST_F(ExcerptTest, KeepsItsBoundsIfTheSingersDoNotChange) {
    ExpectPart(50, 90, 50, 80);
    ExpectPart(60, 85, 60, 85);
}

TEST_F(ExcerptTest, DoesNotBeginTooCloseToTheEndOfTheSong) { ExpectPart(20, 55, 20, 50); }

TEST_F(ExcerptTest, IsTheWholeSongIfThatIsShort) { ExpectPart(5, 25, 0, 25); }

TEST_F(ExcerptTest, ARandomOneFitsIntoTheSong) {
    engine::Random random;
    const NoteAfter none = [](float) { return nullptr; };
    for (int i = 0; i < 100; ++i) {
        const Excerpt part = PickExcerpt(30, 50, none, none, random);
        EXPECT_GE(part.start, 0);
        EXPECT_EQ(part.end, part.start + 30);
        EXPECT_LE(part.end, 50);
    }
}

}
