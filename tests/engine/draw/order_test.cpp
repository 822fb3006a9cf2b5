#include "pixels.h"

using namespace engine;

TEST_F(Pixels, OrderIsByCameraThenSortingOrderThenTree) {
    Sprite* first = AddSprite(game.root, RED);
    Sprite* second = AddSprite(game.root, GREEN);
    EXPECT_EQ(Seen({}), GREEN);
    first->sortingOrder = 1001;
    EXPECT_EQ(Seen({}), RED);
    second->sortingOrder = -3;
    first->sortingOrder = -4;
    EXPECT_EQ(Seen({}), GREEN);
    second->object->SetIndex(0);
    second->sortingOrder = -4;
    EXPECT_EQ(Seen({}), RED);

    auto* lanes = game.root.AddNew("lanes camera")->Add<Camera>();
    lanes->size = 0.5f;
    lanes->order = 1;
    lanes->isClearing = false;
    lanes->layers = {"lanes"};
    second->object->layer = LayerNamed("lanes");
    second->sortingOrder = -100;
    EXPECT_EQ(Seen({}), GREEN);
    lanes->order = -1;
    EXPECT_EQ(Seen({}), RED);
    lanes->SetEnabled(false); // now the main camera shows the layer "lanes", too
    first->isVisible = false;
    EXPECT_EQ(Seen({}), GREEN);
}

TEST_F(Pixels, CamerasShowTheirOwnPartOfTheWorld) {
    AddSprite(game.root, RED)->object->position = {5, 0};
    EXPECT_EQ(Seen({}), BLACK);
    camera->background = BLUE;
    camera->object->position = {5.75f, 0};
    EXPECT_EQ(Seen({5.4f, 0}), RED);
    EXPECT_EQ(Seen({5.7f, 0}), BLUE);
    camera->size = 4;
    EXPECT_EQ(Seen({5.4f, 0}), RED);
    EXPECT_EQ(camera->ToScreen({5.75f, 0}), (Vec2{50, 50}));
    EXPECT_EQ(Vec2(camera->ToWorld({0, 100})), (Vec2{1.75f, 4}));
    EXPECT_EQ(camera->WorldView(), (Box{{1.75f, -4}, {9.75f, 4}}));
}

TEST_F(Pixels, MasksLimitOnlySpritesThatUseThem) {
    Sprite* inside = AddSprite(game.root, RED);
    Sprite* outside = AddSprite(game.root, GREEN);
    inside->masking = Masking::Inside;
    outside->masking = Masking::Outside;
    EXPECT_EQ(Seen({}), GREEN); // no mask: nothing is inside
    outside->isVisible = false;
    EXPECT_EQ(Seen({}), BLACK);
    outside->isVisible = true;

    for (const float x : {-0.3f, -0.2f}) { // overlapping masks count as one
        Object* mask = game.root.AddNew("mask");
        mask->position = {x, 0};
        mask->rotation.z = 90;
        mask->Add<SpriteMask>()->size = {0.4f, 0.2f};
    }
    inside->color.a = 0.5f;
    EXPECT_EQ(Seen({-0.25f, 0.1f}), (Color{0.5f, 0, 0, 1}));
    EXPECT_EQ(Seen({-0.35f, -0.15f}), (Color{0.5f, 0, 0, 1}));
    EXPECT_EQ(Seen({-0.25f, 0.3f}), GREEN);
    EXPECT_EQ(Seen({0, 0}), GREEN);
    EXPECT_EQ(Seen({-0.45f, 0}), GREEN);
}

TEST_F(Pixels, MasksElsewhereInTheTreeDontCount) {
    const auto addMask = [](Object& parent, float x) {
        Object* mask = parent.AddNew("mask");
        mask->position = {x, 0};
        mask->Add<SpriteMask>()->size = {0.4f, 1};
    };
    Object* window = game.root.AddNew("window");
    Sprite* view = AddSprite(*window->AddNew("room"), RED);
    view->masking = Masking::Inside;
    addMask(game.root, 0.2f);
    EXPECT_EQ(Seen({0.2f, 0}), RED) << "the mask next to its parents counts, as there is none nearer";
    addMask(*window, -0.2f);
    EXPECT_EQ(Seen({-0.2f, 0}), RED);
    EXPECT_EQ(Seen({0.2f, 0}), BLACK);

    auto* frame = window->Add<Sprite>(); // its own children don't mask it
    frame->picture = Plain(10, 10, GREEN);
    frame->size = {1, 1};
    frame->masking = Masking::Outside;
    frame->sortingOrder = 1;
    EXPECT_EQ(Seen({-0.2f, 0}), GREEN);
    EXPECT_EQ(Seen({0.2f, 0}), BLACK);
}
