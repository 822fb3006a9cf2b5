#pragma once
#include "engine/base/random.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"
#include "tests/support/colors.h"
#include <gtest/gtest.h>

namespace engine {

// A screen of 100 x 100 pixels that shows one world unit, from -0.5 to 0.5.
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
    // The colour on the screen at a position in the world.
    Color Seen(Vec3 place) { return ColorAt(renderer.TakePicture(game), camera->ToScreen(place)); }

    Clock clock;
    Random random;
    Renderer renderer{{.width = 100, .height = 100, .hasWindow = false}};
    Provide<Renderer> providedRenderer{renderer};
    Provide<Random> providedRandom{random};
    Game game{clock};
    Camera* camera = game.root.AddNew("camera")->Add<Camera>();
};

}
