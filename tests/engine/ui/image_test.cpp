#include "screen.h"

using namespace engine;

TEST_F(Screen, ImagesCanBeFilledInPartWithoutBeingStretched) {
    auto* image = Put<Image>(canvas, {}, {200, 200});
    image->picture = FourColors();
    struct Case {
        FillMethod method;
        float amount;
        bool isReversed;
        Color upperLeft, upperRight, lowerLeft, lowerRight;
    };
    for (const Case& c : {Case{FillMethod::None, 0, false, RED, GREEN, BLUE, WHITE},
                          {FillMethod::Horizontal, 0.4f, false, RED, BLACK, BLUE, BLACK},
                          {FillMethod::Horizontal, 0.4f, true, BLACK, GREEN, BLACK, WHITE},
                          {FillMethod::Horizontal, 0.9f, false, RED, GREEN, BLUE, WHITE},
                          {FillMethod::Vertical, 0.4f, false, BLACK, BLACK, BLUE, WHITE},
                          {FillMethod::Vertical, 0.4f, true, RED, GREEN, BLACK, BLACK},
                          {FillMethod::Vertical, 0.9f, false, RED, GREEN, BLUE, WHITE},
                          {FillMethod::Radial, 0.25f, false, BLACK, GREEN, BLACK, BLACK},
                          {FillMethod::Radial, 0.5f, true, RED, BLACK, BLUE, BLACK},
                          {FillMethod::Radial, 0, false, BLACK, BLACK, BLACK, BLACK}}) {
        SCOPED_TRACE(testing::Message() << NamesOf(c.method)[std::size_t(c.method)] << " " << c.amount);
        image->fillMethod = c.method;
        image->fillAmount = c.amount;
        image->isFillReversed = c.isReversed;
        EXPECT_EQ(Seen({-30, 70}), c.upperLeft);
        EXPECT_EQ(Seen({30, 70}), c.upperRight);
        EXPECT_EQ(Seen({-70, -30}), c.lowerLeft);
        EXPECT_EQ(Seen({70, -30}), c.lowerRight);
    }
}

TEST_F(Screen, ImagesCanKeepTheirAspectOrTheirCorners) {
    auto* image = Put<Image>(canvas, {}, {400, 100});
    image->picture = MakePictureFromSvg(R"(<svg width="12" height="12"><rect width="12" height="12" fill="#ff0000"/>
        <rect x="4" y="4" width="4" height="4" fill="#00ff00"/></svg>)");
    EXPECT_EQ(Seen({-180, 0}), RED);
    image->border = {4, 4};
    EXPECT_EQ(Seen({-100, 0}), GREEN); // far enough from the border, where red blends into green
    EXPECT_EQ(Seen({-198, 0}), RED);
    EXPECT_EQ(Seen({180, 48}), RED);

    image->picture = FourColors();
    image->border = {};
    image->keepsAspect = true;
    EXPECT_EQ(Seen({-40, 40}), RED);
    EXPECT_EQ(Seen({40, 40}), GREEN);
    EXPECT_EQ(Seen({-60, 0}), BLACK);
}

TEST_F(Screen, LabelsCanShrinkToFitTheirRectangle) {
    auto* label = Put<Label>(canvas, {}, {100, 60});
    label->text = "WWWWWWWWWW";
    label->isWrapped = false;
    const auto isWritten = [&](float from, float to) {
        const Image32 image = renderer.TakePicture(game);
        for (float x = from; x < to; ++x)
            for (float y = -30; y < 30; ++y)
                if (ColorAt(image, ToPixels({x, y})) != BLACK) return true;
        return false;
    };
    EXPECT_GT(label->PreferredSize().x, 100);
    EXPECT_TRUE(isWritten(55, 100));
    label->fitsWidth = true;
    EXPECT_TRUE(isWritten(20, 50));
    EXPECT_FALSE(isWritten(51, 100));
}

TEST_F(Screen, LabelsThatMayShrinkBreakNoWords) {
    auto* label = Put<Label>(canvas, {}, {100, 100});
    label->text = "WWWWWWWW";
    label->style.size *= 110 / label->PreferredSize().x;
    const auto isOneLine = [&] {
        const Image32 image = renderer.TakePicture(game);
        for (float x = -50; x < 50; ++x)
            if (ColorAt(image, ToPixels({x, 0})) != BLACK) return true;
        return false;
    };
    EXPECT_FALSE(isOneLine()) << "the word is broken into two lines with a gap in the middle";
    label->fitsWidth = true;
    EXPECT_TRUE(isOneLine());
}

TEST_F(Screen, DisabledButtonsTintTheirImageAndNestedCanvasesSetItsOrder) {
    auto* button = Put<Button>(canvas, {}, {100, 100});
    button->object->Add<Image>();
    button->disabledColor = RED;
    EXPECT_EQ(Seen({}), WHITE);
    button->isInteractable = false;
    EXPECT_EQ(Seen({}), RED);

    auto* below = Put<Image>(canvas, {}, {100, 100});
    below->color = BLUE;
    EXPECT_EQ(Seen({}), BLUE);
    below->object->Add<Canvas>()->sortingOrder = -1;
    EXPECT_EQ(Seen({}), RED);
}
