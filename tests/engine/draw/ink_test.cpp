#include "engine/draw/ink.h"
#include <SDL.h>
#include <algorithm>
#include <gtest/gtest.h>
#include <memory>

using namespace engine;

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface Blank(int width, int height) {
    return {SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface};
}

}

TEST(Ink, EachDropLiesInOneBoxAndMostOfTheRestInNone) {
    const Surface surface = Blank(500, 330);
    const SDL_Point drops[] = {{0, 0}, {63, 100}, {200, 200}, {201, 260}, {499, 329}};
    for (const auto& [x, y] : drops) {
        const SDL_Rect pixel{x, y, 1, 1};
        SDL_FillRect(surface.get(), &pixel, 0x01000000);
    }
    const auto ink = FindInk(*surface);
    float covered = 0;
    for (const Box& box : ink) covered += box.Size().x * box.Size().y;
    EXPECT_LT(covered, 0.3f);
    for (const auto& [x, y] : drops) {
        const Vec2 at{(float(x) + 0.5f) / 500, (float(y) + 0.5f) / 330};
        EXPECT_EQ(std::ranges::count_if(ink, [&](const Box& box) { return box.Contains(at); }), 1) << x << ", " << y;
    }
    SDL_FillRect(surface.get(), nullptr, 0xff000000);
    EXPECT_TRUE(FindInk(*surface).empty()) << "drawn whole";
}
