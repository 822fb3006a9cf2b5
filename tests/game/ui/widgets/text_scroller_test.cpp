#include "game/ui/widgets/text_scroller.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class Scroller : public testing::Test {
protected:
    Scroller() {
        Object* line = stage.game.root.AddNew("canvas");
        line->Add<Canvas>();
        line = line->AddNew("line");
        line->SetActive(false);
        area = line->Add<RectArea>();
        area->anchoredPosition = {30, 40};
        area->sizeDelta = {200, 40};
        text = line->Add<Label>();
        text->text = "Slow Boat";
        text->isWrapped = false;
        scroller = line->Add<TextScroller>();
        scroller->uiText = text;
    }
    float Width() const { return text->PreferredSize().x; }

    Stage stage;
    RectArea* area;
    Label* text;
    TextScroller* scroller;
};

TEST_F(Scroller, RunsThroughTheScreenAgainAndAgainUntilItIsStopped) {
    text->object->SetActive(true);
    const Vec3 home = text->object->position;
    for (const bool isToTheRight : {true, false}) {
        scroller->moveRight = isToTheRight;
        scroller->OnTextChange();
        const float way = 640 + Width(), pass = way / 200;
        for (int round = 0; round < 2; ++round) {
            stage.Run(pass / 2);
            EXPECT_NEAR(area->anchoredPosition.x, way / 2 - Width(), 15) << isToTheRight << round;
            stage.Run(pass / 2);
        }
        scroller->Stop();
        stage.Run(1);
        EXPECT_EQ(text->object->position, home);
    }
}

TEST_F(Scroller, RepeatsItsTextEquallyOftenInEachRound) {
    scroller->numberTextDupplicate = 3;
    scroller->speed = 20;
    text->object->SetActive(true);
    stage.Run(3);
    EXPECT_EQ(text->text, "Slow Boat Slow Boat Slow Boat");
}

TEST_F(Scroller, RepeatsItsTextOnlyOnceIfAnotherScreenHasStartedItBeforeItsFirstFrame) {
    scroller->numberTextDupplicate = 2;
    text->object->SetActive(true);
    scroller->OnTextChange();
    stage.Run(0.1);
    EXPECT_EQ(text->text, "Slow Boat Slow Boat");
}

// A TextScroller wakes before the canvas has placed the labels below its object.
TEST_F(Scroller, ReturnsTheTextOfAChildToItsPlace) {
    Object& row = *text->object->parent->AddNew("row");
    row.SetActive(false);
    text->object->SetParent(&row, false);
    text->object->SetActive(true);
    scroller->auToStart = false;
    auto& above = *row.Add<TextScroller>();
    above.uiText = text;
    above.auToStart = false;
    row.SetActive(true);
    above.Stop();
    EXPECT_EQ(Vec2(text->object->position), Vec2(30, 40));
}

TEST_F(Scroller, KnowsWhetherItsTextFits) {
    area->sizeDelta.x = Width();
    EXPECT_FALSE(scroller->IsOverflow());
    area->sizeDelta.x = Width() - 10;
    EXPECT_TRUE(scroller->IsOverflow());
    scroller->offsetOverflow = 11;
    EXPECT_FALSE(scroller->IsOverflow());
}

}
