#include "pixels.h"

using namespace engine;

TEST_F(Pixels, PerspectiveShowsNearThingsLargerAndInFront) {
    camera->isPerspective = true;
    camera->fieldOfView = 90; // degrees: at distance d, the view reaches from -d to d
    AddSprite(game.root, RED, 2)->object->position = {0, 0, 2};
    AddSprite(game.root, GREEN, 2)->object->position = {0, 0, 4};
    AddSprite(game.root, BLUE, 2)->object->position = {0, 0, -3};
    EXPECT_EQ(camera->ToScreen({1, 1, 2}), (Vec2{75, 75}));
    EXPECT_EQ(camera->ToWorld({100, 50}), (Vec3{1, 0, 1}));
    EXPECT_EQ(Seen({0, 0, 1}), RED);
    EXPECT_EQ(Seen({0.9f, 0.9f, 2}), RED);
    EXPECT_EQ(Seen({1.1f, 0, 2}), BLACK);
}

// A road leads away below the camera. Without perspective correction, its texture would be distorted.
TEST_F(Pixels, TexturesAreMappedWithPerspective) {
    camera->isPerspective = true;
    camera->fieldOfView = 90;
    Image32 image{16, 16, {}};
    for (int i = 0; i < 256; ++i)
        for (const int part : {i < 128 ? 255 : 0, 0, i < 128 ? 0 : 255, 255})
            image.pixels.push_back(std::uint8_t(part));
    auto* road = game.root.AddNew("road")->Add<Sprite>();
    road->picture = MakePicture(std::move(image));
    road->size = {2, 20};
    road->object->position = {0, -1, 8};
    road->object->rotation.x = 90;
    EXPECT_EQ(Seen({0, -1, 1.5f}), BLUE);
    EXPECT_EQ(Seen({0, -1, 7}), BLUE);
    EXPECT_EQ(Seen({0, -1, 9.5f}), RED);
    EXPECT_EQ(Seen({0.8f, -1, 4}), BLUE);
    EXPECT_EQ(Seen({1.3f, -1, 4}), BLACK);
}
