#include "engine/scene/game.h"
#include "game/gameplay/run/judgement_line.h"
#include <gtest/gtest.h>

namespace turnsong {

class LaneLineTest : public testing::TestWithParam<bool> {
protected:
    Clock clock;
    Game game{clock};
    JudgementLine line;
    float way = GetParam() ? -1 : 1; // 1 if notes come from above the line, -1 if from below

    LaneLineTest() {
        line.isRising = GetParam();
        line.height = -2.9f * way;
        line.container = Place("container", 0);
        line.exit = Place("exit", -7 * way);
        line.entry = Place("entry", 6 * way);
        for (float x : {-2.37f, -0.79f, 0.79f, 2.37f}) {
            line.lanes.push_back(Place("lane", 7 * way));
            line.lanes.back()->position.x = x;
        }
    }

    Object* Place(const char* name, float height) {
        Object* object = game.root.AddNew(name);
        object->position.y = height;
        return object;
    }
    NotePlace After(const Object& note, double time, float speed, float length = 1.6f) {
        line.Scroll(time, speed);
        return line.PlaceOf(note.WorldPosition().y, length);
    }
};

TEST_P(LaneLineTest, ANoteReachesItsLineAtItsTimeWhateverChanges) {
    Object* note = line.container->AddNew("note");
    note->position.y = line.HeightFor(10.225, 6.25f);
    EXPECT_NEAR(After(*note, 9.225, 6.25f).ahead, 6.25f, 1e-3);
    EXPECT_NEAR(After(*note, 10.225, 6.25f).ahead, 0, 1e-3);

    line.height += 1.5f; // the player moves the line in the settings
    EXPECT_NEAR(After(*note, 10.225, 6.25f).ahead, 0, 1e-3);
    note->position.y = line.HeightFor(10.225, 12.5f); // notes travel faster
    EXPECT_NEAR(After(*note, 9.725, 12.5f).ahead, 6.25f, 1e-3);
}

TEST_P(LaneLineTest, KnowsWhatIsOnTheScreen) {
    line.Scroll(0, 1);
    EXPECT_FALSE(line.IsOnScreen(6.5f * way));
    EXPECT_TRUE(line.IsOnScreen(5 * way));
    EXPECT_TRUE(line.IsOnScreen(-6.5f * way));
    EXPECT_FALSE(line.IsOnScreen(-7.5f * way));
    EXPECT_FALSE(line.HasLeft(-7.5f * way, 3)) << "its tail is still there";
    EXPECT_TRUE(line.HasLeft(-10.1f * way, 3));
}

TEST_P(LaneLineTest, ATouchBelongsToTheNearestLane) {
    EXPECT_EQ(line.LaneAt(-9), 0);
    EXPECT_EQ(line.LaneAt(0.1f), 2);
    EXPECT_EQ(line.LaneAt(0), 1) << "midway, the left one";
    line.lanes.clear();
    EXPECT_EQ(line.LaneAt(0), -1);
}

INSTANTIATE_TEST_SUITE_P(FallingAndRising, LaneLineTest, testing::Bool());

}
