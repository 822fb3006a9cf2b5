#include "engine/draw/particles.h"
#include "pixels.h"

using namespace engine;

TEST_F(Pixels, SpritesAreRotatedScaledAndFlippedAroundTheirPivot) {
    Sprite* sprite = game.root.AddNew("sprite")->Add<Sprite>();
    sprite->picture = FourColors();
    sprite->size = {0.8f, 0.8f};
    EXPECT_EQ(Seen({-0.3f, 0.3f}), RED);
    EXPECT_EQ(Seen({0.3f, 0.3f}), GREEN);
    EXPECT_EQ(Seen({-0.3f, -0.3f}), BLUE);
    sprite->isFlippedX = true;
    EXPECT_EQ(Seen({-0.3f, 0.3f}), GREEN);
    sprite->isFlippedY = true;
    EXPECT_EQ(Seen({0.3f, 0.3f}), BLUE);
    sprite->isFlippedX = sprite->isFlippedY = false;
    sprite->object->rotation.z = 90;
    EXPECT_EQ(Seen({-0.3f, -0.3f}), RED);
    sprite->object->rotation.z = 0;
    sprite->object->scale = {-1, 1, 0};
    EXPECT_EQ(Seen({0.3f, 0.3f}), RED);
    sprite->object->scale = {1, 1, 1};
    sprite->pivot = {0, 0};
    EXPECT_EQ(Seen({-0.1f, 0.1f}), BLACK);
    EXPECT_EQ(Seen({0.1f, 0.1f}), BLUE);
    EXPECT_EQ(sprite->WorldBounds(), (Box{{0, 0}, {0.8f, 0.8f}}));
}

TEST_F(Pixels, SpritesCanShowAPartOfAPictureOrTileIt) {
    Sprite* sprite = game.root.AddNew("sprite")->Add<Sprite>();
    sprite->picture = Plain(40, 40, RED);
    EXPECT_EQ(sprite->LocalBounds(), (Box{{-0.2f, -0.2f}, {0.2f, 0.2f}}));
    sprite->picture = FourColors()->Cut({{4, 0}, {8, 4}});
    sprite->size = {1, 1};
    EXPECT_EQ(Seen({-0.4f, -0.4f}), GREEN);

    // Tiles of 20 pixels, laid upwards from the object's position. Of the lowest row only the upper half is visible, of
    // the highest only the lower half.
    Image32 stripes{20, 20, {}};
    for (int i = 0; i < 400; ++i) {
        const bool isRight = i % 20 >= 10, isLower = i >= 200;
        for (const int part : {isRight ? 255 : 0, isLower ? 255 : 0, 0, 255})
            stripes.pixels.push_back(std::uint8_t(part));
    }
    sprite->picture = MakePicture(std::move(stripes));
    sprite->isTiled = true;
    sprite->object->position = {-0.5f, -0.5f, 0};
    sprite->size = {1, 0.8f};
    sprite->pivot = {0, -0.125f};
    EXPECT_EQ(Seen({-0.45f, -0.45f}), BLACK);
    EXPECT_EQ(Seen({-0.35f, -0.35f}), RED);
    EXPECT_EQ(Seen({-0.45f, -0.25f}), GREEN);
    EXPECT_EQ(Seen({0.35f, 0.35f}), GREEN);
    EXPECT_EQ(Seen({0.35f, 0.45f}), BLACK);
}

TEST_F(Pixels, RotatedAndMirroredPicturesCanBeFarLargerThanTheScreen) {
    Object& large = *AddSprite(game.root, RED, 30)->object;
    const auto isSeen = [&] {
        for (const Vec3 place : {Vec3(), Vec3(-0.4f, 0.3f), Vec3(0.4f, -0.2f)}) EXPECT_EQ(Seen(place), RED);
    };
    large.rotation.z = 80;
    isSeen();
    large.rotation.z = 0;
    large.scale = {-9, 9, 1};
    isSeen();
}

TEST_F(Pixels, ColorAndAlphaAreMultiplied) {
    AddSprite(game.root, BLUE);
    Sprite* over = AddSprite(game.root, {1, 0, 0, 0.5f});
    EXPECT_EQ(Seen({}), (Color{0.5f, 0, 0.5f, 1}));
    over->picture = nullptr; // then it shows nothing
    EXPECT_EQ(Seen({}), BLUE);
}

TEST_F(Pixels, ParticlesFlyAndEnd) {
    auto* particles = game.root.AddNew("burst")->Add<Particles>();
    particles->life = {0.5f, 0.5f};
    particles->speed = {1, 1};
    particles->angle = {0, 0};
    particles->size = {0.2f, 0.2f};
    particles->endColor = {1, 1, 1, 1};
    particles->endSize = 1;
    particles->Play();
    EXPECT_EQ(Seen({}), Color());
    for (int i = 0; i < 4; ++i) game.Frame(0.1);
    EXPECT_EQ(Seen({}), BLACK);
    EXPECT_EQ(Seen({0.4f, 0}), Color());
    for (int i = 0; i < 7; ++i) game.Frame(0.1);
    EXPECT_FALSE(particles->IsPlaying());
}

TEST_F(Pixels, ParticlesAreSlowedByDragAndTumble) {
    auto* petal = game.root.AddNew("petal")->Add<Particles>();
    petal->Clear();
    petal->burst = 1;
    petal->life = {9, 9};
    petal->speed = {2, 2};
    petal->angle = {0, 0};
    petal->size = {0.2f, 0.2f};
    petal->endSize = 1;
    petal->drag = 10;
    petal->tumble = 1;
    petal->Play();
    game.Frame(0.25); // a quarter of a turn: seen from the edge
    for (const float x : {0.0f, 0.1f, 0.2f}) EXPECT_EQ(Seen({x, 0}), BLACK) << x;
    game.Frame(0.25);
    EXPECT_EQ(Seen({0.05f, 0}), Color());
    EXPECT_EQ(Seen({0.4f, 0}), BLACK); // drag has stopped it before it got there
}
