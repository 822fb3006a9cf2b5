#pragma once
#include "engine/base/random.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"
#include <gtest/gtest.h>

namespace engine {

const Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, BLACK{0, 0, 0, 1};

// A screen of 100 x 100 pixels that shows one unit, from -0.5 to 0.5.
class Pixels : public testing::Test {
protected:
    Pixels() { camera->size = 0.5f; }

    static std::shared_ptr<Picture> Plain(int width, int height, Color color = {}) {
        Image32 image{width, height, {}};
        for (int i = 0; i < width * height; ++i)
            for (const float part : {color.r, color.g, color.b, color.a})
                image.pixels.push_back(std::uint8_t(part * 255));
        return MakePicture(std::move(image));
    }
    Sprite* AddSprite(Object& parent, Color color, float side = 1) {
        auto* sprite = parent.AddNew("sprite")->Add<Sprite>();
        sprite->picture = Plain(10, 10);
        sprite->size = {side, side};
        sprite->color = color;
        return sprite;
    }
    // What is seen at a place of the world.
    Color Seen(Vec3 place) {
        const Image32 image = renderer.TakePicture(game);
        const Vec2 pixel = camera->ToScreen(place);
        const auto at = (std::size_t(image.height - 1 - int(pixel.y)) * image.width + int(pixel.x)) * 4;
        const auto part = [&](int i) { return std::round(float(image.pixels[at + i]) / 25.5f) / 10; };
        return {part(0), part(1), part(2), part(3)};
    }

    Clock clock;
    Random random;
    Renderer renderer{{.width = 100, .height = 100, .hasWindow = false}};
    Provide<Renderer> providedRenderer{renderer};
    Provide<Random> providedRandom{random};
    Game game{clock};
    Camera* camera = game.root.AddNew("camera")->Add<Camera>();
};

inline void PrintTo(const Color& c, std::ostream* out) {
    *out << "(" << c.r << ", " << c.g << ", " << c.b << ", " << c.a << ")";
}

}
