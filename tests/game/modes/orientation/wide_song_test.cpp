#include "tests/game/modes/orientation/bare_wide_song.h"
#include <gtest/gtest.h>

namespace turnsong {

class WideSong : public testing::Test {
protected:
    static SongRun::Options Notes() { return {.notes = {{3, 1}, {3, 2, 0, false}, {5, 2}}, .addMode = AddWideSong}; }
    void Open(int way) {
        run.app.renderer.Resize(1920, 1080);
        run.level->tapAreaControlMode = way;
        run.game->mainCamera->size = 3.5f;
        run.RunTo(1);
    }
    float World(float share) const { return run.game->mainCamera->ToWorld({1920 * share, 0}).x; }
    void Touch(float x, float y) {
        run.app.input.Press(0, {1920 * x, 1080 * y});
        run.Frames(1);
        run.Release(0);
        run.Frames(1);
    }

    SongRun run{Notes()};
};

TEST_F(WideSong, HasTheLanesOfBothSidesOnOneLine) {
    Open(1);
    EXPECT_NEAR(run.game->lines[0].height, -3.51f, 0.001f);
    EXPECT_EQ(run.game->lines[1].height, run.game->lines[0].height);
    run.RunTo(3);
    std::vector<float> places;
    for (const auto& note : run.game->boxes) places.push_back(note->boxPosition.x);
    std::ranges::sort(places);
    ASSERT_GE(places.size(), 2u);
    EXPECT_NEAR(places[0], -2.37f * 1.3f, 0.01f) << "the opponent's";
    EXPECT_NEAR(places[1], 2.37f * 1.3f, 0.01f);
}

TEST_F(WideSong, TakesTouchesOnItsFourLanesAndNotBetweenThem) {
    Open(1);
    const float first = run.game->defaulBoxPos[0]->WorldPosition().x;
    EXPECT_EQ(run.game->GetLanePress(first - 1.02f), 0);
    EXPECT_EQ(run.game->GetLanePress(first - 1.03f), -1);
    run.RunTo(3 + run.game->GetBoxTimeOffset());
    Touch(0.69f, 0.7f);
    EXPECT_EQ(run.game->TotalNote(), 0) << "the upper half takes no touches";
    Touch(0.69f, 0.2f);
    EXPECT_EQ(run.game->perfectCount, 1);
}

TEST_F(WideSong, InControlMode3EachQuarterOfTheScreenIsALane) {
    Open(3);
    EXPECT_EQ(run.game->GetLanePress(World(0.25f)), 0);
    EXPECT_EQ(run.game->GetLanePress(World(0.5f)), 1);
    EXPECT_EQ(run.game->GetLanePress(World(0.75f)), 2);
    EXPECT_EQ(run.game->GetLanePress(World(0.751f)), 3);
    run.RunTo(3 + run.game->GetBoxTimeOffset());
    Touch(0.48f, 0.9f);
    EXPECT_EQ(run.game->perfectCount, 1);
    run.RunTo(5 + run.game->GetBoxTimeOffset());
    run.app.input.PressKey(Key::Lane5, run.app.clock.frameStart);
    run.Frames(1);
    EXPECT_EQ(run.game->perfectCount, 2) << "keys work, too";
}

TEST_F(WideSong, HasControlMode1IfTheChosenOneIsUnknown) {
    Open(7);
    EXPECT_NEAR(run.game->defaulBoxPos[0]->WorldPosition().x, 0.79f * 1.3f, 0.001f);
    run.RunTo(3 + run.game->GetBoxTimeOffset());
    Touch(0.69f, 0.2f);
    EXPECT_EQ(run.game->perfectCount, 1);
}

}
