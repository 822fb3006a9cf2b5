#include "engine/base/register.h"
#include "tests/engine/draw/pixels.h"

using namespace engine;

namespace {

// Two overlapping pictures that fade as one.
class Pair : public Drawable {
public:
    std::shared_ptr<Picture> picture;

    void Draw(Painter& painter, const Matrix& world) override {
        painter.DrawAsOne(0.5f, [&](float alpha) {
            for (const float x : {-0.1f, 0.0f})
                painter.Quad(picture.get(), world, {{x, -0.1f}, {x + 0.1f, 0.1f}}, Color{1, 1, 1, alpha});
        });
    }
    Box LocalBounds() const override { return {}; }

    FIELDS(Pair, Drawable)
};
REGISTER(Pair)

}

// The game draws with the GPU, but most tests with the CPU. Both must show the same.
class GpuBackendTest : public Pixels {
protected:
    void Open(int side) {
        try {
            gpu = std::make_unique<Renderer>(
                Renderer::Options{.width = side, .height = side, .hasWindow = false, .usesOpenGl = true});
        } catch (const std::runtime_error& error) {
            GTEST_SKIP() << error.what();
        }
    }
    std::unique_ptr<Renderer> gpu;
};

TEST_F(GpuBackendTest, ShowsTheSameAsTheSoftwareRenderer) {
    Open(100);
    if (!gpu) return;
    const auto blots = MakePictureFromSvg(R"(<svg width="256" height="256">
        <path d="M10 10L70 60L50 240Z" fill="#ff8800"/><circle cx="200" cy="90" r="30" fill="#0088ff"/></svg>)");
    const auto add = [&](Vec2 place, float degrees, Color color) {
        Sprite* sprite = AddSprite(game.root, color, 0.4f);
        sprite->picture = blots;
        sprite->object->position = place;
        sprite->object->rotation.z = degrees;
        return sprite;
    };
    AddSprite(game.root, {0.2f, 0.4f, 0.3f, 1});
    add({-0.3f, 0.3f}, 0, {1, 1, 1, 1});
    add({0.3f, 0.3f}, 30, {1, 0.5f, 1, 0.6f});
    add({-0.3f, -0.3f}, 0, {1, 1, 1, 1})->isFlippedX = true;
    Object* pair = game.root.AddNew("pair");
    pair->position = {0.3f, -0.3f};
    pair->Add<Pair>()->picture = Plain(4, 4, RED);

    const Image32 expected = renderer.TakePicture(game), shown = gpu->TakePicture(game);
    int differing = 0;
    for (std::size_t i = 0; i < shown.pixels.size(); ++i)
        differing += std::abs(shown.pixels[i] - expected.pixels[i]) > 8;
    EXPECT_LT(differing, 100); // pixels at antialiased edges
    EXPECT_EQ(ColorAt(shown, {28, 78}), ColorAt(expected, {28, 78})) << "the background between the shapes";
}

// A rotated picture is drawn in many parts. The background must not shine through where they meet.
TEST_F(GpuBackendTest, ShowsNoHairlinesWithinARotatedPicture) {
    Open(300);
    if (!gpu) return;
    AddSprite(game.root, {1, 1, 1, 1}, 2);
    Sprite* disc = AddSprite(game.root, {1, 1, 1, 1}, 0.9f);
    disc->picture =
        MakePictureFromSvg(R"(<svg width="1000" height="1000"><circle cx="500" cy="500" r="500" fill="#000040"/>
        <path d="M300 200L700 900M200 600L800 500" stroke="#004000" stroke-width="20"/></svg>)");
    int holes = 0;
    for (float degrees = 3; degrees < 90; degrees += 9) {
        disc->object->rotation.z = degrees;
        const Image32 shown = gpu->TakePicture(game);
        for (int y = 0; y < 300; ++y)
            for (int x = 0; x < 300; ++x)
                holes += std::hypot(x - 150, y - 150) < 130 && shown.pixels[std::size_t(y * 300 + x) * 4] > 10;
    }
    EXPECT_EQ(holes, 0);
}
