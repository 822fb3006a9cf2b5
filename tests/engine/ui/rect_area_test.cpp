#include "engine/ui/layout.h"
#include "screen.h"

using namespace engine;

TEST_F(Screen, CanvasCoversTheViewOfItsCameraOnAnyScreen) {
    auto* camera = game.root.AddNew("camera")->Add<Camera>();
    struct Case {
        int width, height;
        float match;
        Vec2 size;
    };
    for (const Case& c : {Case{540, 960, 0, {640, 1137.78f}},
                          {1080, 2400, 0, {640, 1422.2f}},
                          {1080, 1920, 0, {640, 1137.78f}},
                          {1200, 1920, 0, {711.1f, 1137.8f}},
                          {960, 540, 0, {2022.8f, 1137.8f}},
                          {960, 540, 1, {2022.8f, 1137.8f}}}) {
        renderer.Resize(c.width, c.height);
        top->matchHeight = c.match;
        camera->object->position = {3, -2};
        camera->object->rotation.z = 30;
        camera->size = float(c.width) / 100;
        top->Place();
        ExpectNear(top->Size(), c.size, 0.1f);
        ExpectNear(camera->ToScreen(canvas.ToWorld(Vec3(top->Size() / 2))), {float(c.width), float(c.height)});
        ExpectNear(camera->ToScreen(canvas.ToWorld({})), {float(c.width) / 2, float(c.height) / 2});
    }
    top->matchHeight = 0;
    top->isInSafeArea = true;
    renderer.Resize(320, 569);
    renderer.SetSafeArea({{0, 20}, {320, 529}});
    ExpectNear(top->Local().min, {-320, -529});
    ExpectNear(top->Local().max, {320, 489});
}

TEST_F(Screen, RectanglesFollowTheirAnchors) {
    struct Case {
        Vec2 min, max, pivot, place, delta;
        Box expected;
    };
    const float w = 320, h = 569;
    for (const Case& c : {Case{{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {10, 20}, {100, 60}, {{-40, -10}, {60, 50}}},
                          {{0, 1}, {0, 1}, {0, 1}, {10, -20}, {100, 60}, {{-w + 10, h - 80}, {-w + 110, h - 20}}},
                          {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -40}, {{-w + 10, -h + 20}, {w - 10, h - 20}}},
                          {{0, 0}, {1, 0}, {0, 0}, {5, 7}, {-10, 50}, {{-w + 5, -h + 7}, {w - 5, -h + 57}}}}) {
        auto* area = canvas.AddNew("part")->Add<RectArea>();
        area->anchorMin = c.min;
        area->anchorMax = c.max;
        area->pivot = c.pivot;
        area->anchoredPosition = c.place;
        area->sizeDelta = c.delta;
        area->Place();
        const Vec2 place = area->object->position;
        ExpectNear(place + area->Local().min, c.expected.min);
        ExpectNear(place + area->Local().max, c.expected.max);
        area->SetSize({30, 40});
        ExpectNear(area->Size(), {30, 40});
    }
}

TEST_F(Screen, MovingAnObjectMovesItsRectangle) {
    auto* area = canvas.AddNew("part")->Add<RectArea>();
    area->anchorMin = area->anchorMax = {1, 1};
    area->anchoredPosition = {-100, -100};
    renderer.Draw(game);
    EXPECT_EQ(Vec2(area->object->position), (Vec2{220, 469}));
    area->object->position = {0, 69};
    renderer.Draw(game);
    EXPECT_EQ(area->anchoredPosition, (Vec2{-320, -500}));
    auto* panel = Put<RectArea>(canvas, {100, 0}, {200, 200});
    panel->Place();
    area->object->SetParent(panel->object);
    renderer.Draw(game);
    ExpectNear(area->World().Center() / canvas.scale.x, {0, 69}, 0.1f);
    area->Fill({5, 10});
    ExpectNear(area->Local().min, {-95, -90});
}

TEST_F(Screen, LayoutsPlaceActiveChildrenInOrder) {
    auto* layout = Put<Layout>(canvas, {}, {300, 400});
    layout->spacing = 10;
    layout->padding = {20, 5};
    std::vector<Object*> parts;
    for (const float side : {50.0f, 100.0f, 30.0f})
        parts.push_back(Put<Image>(*layout->object, {}, {side, side})->object);
    const auto expect = [&](std::vector<Vec2> centers) {
        renderer.Draw(game);
        for (std::size_t i = 0; i < parts.size(); ++i)
            if (parts[i]->IsActive()) ExpectNear(parts[i]->position, centers[i]);
    };
    expect({{0, 170}, {0, 85}, {0, 10}});
    parts[1]->SetActive(false);
    layout->align = TextAlign::Left;
    expect({{-105, 170}, {}, {-115, 120}});
    parts[1]->SetActive(true);
    parts[2]->SetIndex(0);
    layout->kind = LayoutKind::Row;
    expect({{-65, 170}, {20, 145}, {-115, 180}});
    layout->kind = LayoutKind::Grid;
    layout->cell = {120, 40};
    layout->fitsSize = true;
    expect({{60, 25}, {-70, -25}, {-70, 25}});
    EXPECT_EQ(layout->object->Get<RectArea>()->Size(), (Vec2{300, 100}));
}

TEST_F(Screen, LayoutsShrinkTheirChildrenToFitMaxLength) {
    auto* layout = Put<Layout>(canvas, {}, {300, 400});
    layout->kind = LayoutKind::Row;
    layout->fitsSize = true;
    layout->spacing = 10;
    layout->maxLength = 220;
    const auto area = [&](float width) { return Put<Image>(*layout->object, {}, {width, 50})->object->Get<RectArea>(); };
    RectArea *first = area(100), *empty = area(0), *second = area(50);
    renderer.Draw(game);
    EXPECT_EQ(layout->object->Get<RectArea>()->Size().x, 160) << "an empty child has no distance to the next";
    RectArea* third = area(250);
    for (int frame = 0; frame < 3; ++frame) renderer.Draw(game);
    EXPECT_NEAR(layout->object->Get<RectArea>()->Size().x, 220, 0.1f);
    EXPECT_NEAR(first->Size().x, 50, 0.1f);
    EXPECT_NEAR(second->Size().x, 25, 0.1f);
    EXPECT_NEAR(third->Size().x, 125, 0.1f);
    EXPECT_EQ(empty->Size().x, 0);
}

TEST_F(Screen, LayoutsCentreTheirPartsAlsoWhenNothingIsDrawn) {
    auto* layout = Put<Layout>(canvas, {}, {300, 400});
    layout->alignAlong = TextAlign::Center;
    const Object& first = *Put<Image>(*layout->object, {}, {50, 100})->object;
    const Object& second = *Put<Image>(*layout->object, {}, {50, 100})->object;
    const std::pair<LayoutKind, Vec2> cases[] = {
        {LayoutKind::Column, {0, 50}}, {LayoutKind::Row, {-25, 0}}, {LayoutKind::Grid, {-50, 0}}};
    for (const auto& [kind, place] : cases) {
        layout->kind = kind;
        Frame();
        ExpectNear(first.position, place);
        ExpectNear(second.position, -place);
    }
}
