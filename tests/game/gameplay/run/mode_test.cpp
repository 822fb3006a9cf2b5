#include "engine/base/register.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

// A minimal mode for two players. The player's notes fall in the lower half of the screen, and the opponent's notes
// rise in the upper half.
class TwoSides : public GameController {
public:
    std::string heard;

    void HandleTouchSuccessNote(BoxBase& box) override { Hear("hit", LineOf(box)); }
    void HandleMissNote(BoxBase& box) override { Hear("missed", LineOf(box)); }
    void MissPressButton(const JudgementLine& line, int) override { Hear("wrong", line); }

protected:
    void Wake() override {
        GameController::Wake();
        isTwoZorbelMode = true;
    }
    void ArrangeLines() override {
        GameController::ArrangeLines();
        JudgementLine upper = lines[0];
        upper.isRising = true;
        upper.row = 1;
        upper.receptorRows = {1};
        upper.container = object->AddNew("rising notes");
        for (auto& lane : upper.lanes) {
            const Vec3 above = lane->position;
            lane = object->AddNew("lane");
            lane->position = {above.x, -above.y};
        }
        std::swap(upper.entry, upper.exit);
        upper.touchesFrom = 0;
        upper.touchesTo = std::numeric_limits<float>::infinity();
        lines.push_back(upper);
    }
    int ChooseLine(bool isPlayerNote) const override { return isPlayerNote ? 0 : 1; }

private:
    void Hear(const char* what, const JudgementLine& line) {
        heard += std::string(what) + (line.isRising ? " above, " : " below, ");
    }

    FIELDS(TwoSides, GameController)
};
REGISTER(TwoSides)

TEST(AMode, CanGiveEachSideALineAndAHalfOfTheScreen) {
    SongRun run({.notes = {{3, 0}, {3, 0, 0, false}, {4, 1, 1}, {4, 2, 1, false}, {6, 3}, {7, 3, 0, false}},
                 .addMode = [](Object& scene) -> GameController* { return scene.Add<TwoSides>(); }});
    TwoSides& mode = static_cast<TwoSides&>(*run.game);
    const auto press = [&](int finger, int lane, float height) {
        run.app.input.Press(finger, mode.mainCamera->ToScreen({mode.defaulBoxPos[lane]->WorldPosition().x, height}));
        run.Frames(1);
        return std::exchange(mode.heard, "");
    };
    run.RunTo(3.225);
    ASSERT_EQ(mode.boxes.size(), 4);
    for (const auto& note : mode.boxes) {
        const float due = note->boxBaseData->start_time + 0.225f - float(mode.clock.time);
        EXPECT_NEAR(note->Place().ahead, due * mode.boxSpeed, 0.001f);
    }
    EXPECT_EQ(press(0, 0, 2), "hit above, ");
    EXPECT_EQ(press(1, 0, -2), "hit below, ");
    run.Release(0);
    run.Release(1);
    run.Frames(1);
    EXPECT_EQ(press(0, 3, 2), "wrong above, ");
    run.Release(0);

    run.RunTo(4.225);
    EXPECT_EQ(press(0, 2, 2), "hit above, ");
    EXPECT_EQ(press(1, 1, -2), "hit below, ");
    run.RunTo(4.8);
    for (const auto& note : mode.boxes)
        if (note->boxBaseData->start_time == 4) EXPECT_TRUE(note->canTouchLong()) << "both are held at once";
    run.RunTo(9);
    EXPECT_EQ(mode.heard, "missed below, missed above, ");
}

}
