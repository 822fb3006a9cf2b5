#include "engine/draw/smooth_triangles.h"
#include <cmath>
#include <gtest/gtest.h>
#include <memory>
#include <vector>

using namespace engine;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

static Surface MakeSurface(int side) {
    return {SDL_CreateRGBSurfaceWithFormat(0, side, side, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface};
}
static Uint32 PixelAt(const Surface& surface, int x, int y) {
    return reinterpret_cast<const Uint32*>(static_cast<const char*>(surface->pixels) + y * surface->pitch)[x];
}

// A turned square of many cells, seen through by half: no pixel is left out, and none is painted twice.
TEST(SmoothTriangles, MeetWithoutGapsAndOverlaps) {
    const Surface canvas = MakeSurface(100), white = MakeSurface(8);
    SDL_FillRect(white.get(), nullptr, 0x80FFFFFF);
    const Surface picture(MakeSmooth(*white), SDL_FreeSurface);

    constexpr int cells = 7;
    constexpr float side = 50, cosine = 0.8f, sine = 0.6f;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    for (int y = 0; y <= cells; ++y)
        for (int x = 0; x <= cells; ++x) {
            const float along = side * (float(x) / cells - 0.5f), down = side * (float(y) / cells - 0.5f);
            vertices.push_back({{50 + along * cosine - down * sine, 50 + along * sine + down * cosine},
                                {255, 255, 255, 255},
                                {0.5f, 0.5f}});
            if (x == cells || y == cells) continue;
            const int here = y * (cells + 1) + x, below = here + cells + 1;
            indices.insert(indices.end(), {here, here + 1, below + 1, here, below + 1, below});
        }
    DrawSmooth(*canvas, *picture, vertices, indices);

    int painted = 0;
    for (int y = 0; y < 100; ++y)
        for (int x = 0; x < 100; ++x) {
            const Uint32 pixel = PixelAt(canvas, x, y);
            painted += pixel != 0;
            EXPECT_TRUE(pixel == 0 || pixel == 0x80808080) << x << "," << y << " " << std::hex << pixel;
        }
    EXPECT_NEAR(painted, side * side, 30);
}

// Between two pixels of a picture lies their mean. Beyond it, its edge goes on.
TEST(SmoothTriangles, MixNeighboursAndStayWithinThePicture) {
    const Surface canvas = MakeSurface(64), half = MakeSurface(2);
    SDL_FillRect(half.get(), nullptr, 0xFFFFFFFF);
    const SDL_Rect left{0, 0, 1, 2};
    SDL_FillRect(half.get(), &left, 0xFF000000);
    const Surface picture(MakeSmooth(*half), SDL_FreeSurface);
    const auto corner = [](float x, float y) {
        return SDL_Vertex{{x * 64, y * 64}, {255, 255, 255, 255}, {2 * x, 2 * y}};
    };
    const std::vector<SDL_Vertex> vertices{corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
    DrawSmooth(*canvas, *picture, vertices, std::vector{0, 1, 2, 0, 2, 3});
    EXPECT_EQ(PixelAt(canvas, 0, 0), 0xFF000000u);
    EXPECT_NEAR(int(PixelAt(canvas, 16, 12) & 0xFF), 128, 10);
    EXPECT_GT(PixelAt(canvas, 23, 12) & 0xFF, 230u);
    EXPECT_EQ(PixelAt(canvas, 60, 60), 0xFFFFFFFFu);
}
