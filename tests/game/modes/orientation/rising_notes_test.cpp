#include "engine/base/register.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/run/tap_area_controller.h"
#include "game/modes/orientation/dtu_game_controller.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

static GameController* Rising(Object& scene) { return scene.Add<DTUGameController>(); }

static void Touch(SongRun& run, int lane, float height) {
    run.app.input.Press(0, run.game->mainCamera->ToScreen({run.game->defaulBoxPos[lane]->WorldPosition().x, height}));
    run.Frames(1);
    run.Release(0);
    run.Frames(1);
}

TEST(RisingNotes, AreJudgedAtTheUpperLineAndTouchedBelow) {
    SongRun run({.notes = {{3, 0}, {5, 1}, {7, 2}, {7.15f, 2}}, .isRising = true, .addMode = Rising});
    run.RunTo(3);
    const JudgementLine& line = run.game->lines[0];
    EXPECT_GT(line.height, 0);
    const auto pass = [&](float start, float distance) { // runs until the note is this far above its line
        run.RunTo(start + run.game->GetBoxTimeOffset() + distance / run.game->boxSpeed);
        return run.Note(start)->boxPosition.y - line.height;
    };
    EXPECT_GT(pass(3, 0.1f), 0);
    Touch(run, 0, 2);
    EXPECT_EQ(run.game->TotalNote(), 0) << "the upper half takes no touches";
    Touch(run, 0, -2);
    EXPECT_EQ(run.game->perfectCount, 1);
    pass(5, 0.55f);
    Touch(run, 1, -2);
    EXPECT_EQ(run.game->goodCount, 1);
    pass(7, 0.2f);
    Touch(run, 2, -2);
    EXPECT_TRUE(run.Note(7)->isTouched);
    EXPECT_FALSE(run.Note(7.15f)->isTouched) << "the higher note comes first";
}

struct OneStar : LuckyItemManager {
    float height = 0;
    int caught = 0;
    bool HandleTouch(Vec2 touch, bool) override { return std::abs(touch.y - height) < 1 && ++caught; }
    float GetScoreBoost() const override { return 1; }
    bool IsNotLoseHpWhenTouchWrong() const override { return false; }
    bool IsNotLoseHpWhenMissNote() const override { return false; }
    void GenerateLuckyItem(LuckyItemType) override {}

    FIELDS(OneStar, LuckyItemManager)
};
REGISTER(OneStar)

// A star falls past the upper line and down to the receptors that thumbs touch.
TEST(RisingNotes, LetAStarBeCaughtAtBothRows) {
    SongRun run({.notes = {{3, 0}, {9, 0}}, .isRising = true, .addMode = Rising});
    OneStar& star = *run.app.game.root.AddNew("star")->Add<OneStar>();
    run.RunTo(2);
    const float rows[] = {run.game->lines[0].height, run.game->rows[0].area->WorldPosition().y};
    EXPECT_GT(rows[0], rows[1] + 4);
    for (const float height : rows) {
        star.height = height;
        star.caught = 0;
        Touch(run, 2, -2);
        EXPECT_EQ(star.caught, 1);
        EXPECT_EQ(run.game->missCount, 0) << "catching a star is no wrong press";
    }
    star.height = 0;
    Touch(run, 2, -2);
    EXPECT_EQ(run.game->missCount, 1) << "between the rows it can't be caught";
}

// Replacing the receptors several times during a song must not change the drawing order.
TEST(RisingNotes, PassBehindTheLowerReceptorsAndTheirTouchEffects) {
    SongRun run({.notes = {{3, 0}}, .isRising = true, .addMode = Rising});
    Template look;
    look.object = std::make_unique<Object>("receptors");
    auto* controller = look.object->Add<TapAreaController>();
    for (const char* name : {"receptor", "answer"}) {
        auto* sprite = look.object->AddNew(name)->Add<Sprite>();
        sprite->sortingOrder = name[0] == 'r' ? 20 : 21;
        if (name[0] == 'r') controller->sNotesLayer1 = {sprite};
        else sprite->object->Add<ImageAnimate>();
    }
    run.RunTo(1);
    for (int i = 0; i < 2; ++i) run.game->ChangeTapArea(look);
    const auto orderOf = [&](int row, const char* name) {
        return run.game->rows[row].area->Child(name)->Get<Sprite>()->sortingOrder;
    };
    EXPECT_EQ(orderOf(0, "receptor"), 106);
    EXPECT_EQ(orderOf(0, "answer"), 107);
    EXPECT_EQ(orderOf(1, "receptor"), 20);
}

}
