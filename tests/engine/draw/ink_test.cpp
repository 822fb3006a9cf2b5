#include "engine/draw/ink.h"
#include "engine/draw/pixel_rows.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <memory>

using namespace engine;

namespace {

constexpr int WIDTH = 500, HEIGHT = 330;
constexpr Pixel SKY = 0xff0000ff;

Pixel& At(const SDL_Surface& surface, int x, int y) { return RowOf(surface, y)[std::size_t(x)]; }

// A picture before and after packing. `packing` says which parts were kept, and where they are now.
struct Packed {
    explicit Packed(const std::function<Pixel(int x, int y)>& colorAt)
        : picture(SDL_CreateRGBSurfaceWithFormat(0, WIDTH, HEIGHT, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface) {
        SDL_Surface* given = SDL_CreateRGBSurfaceWithFormat(0, WIDTH, HEIGHT, 32, SDL_PIXELFORMAT_ARGB8888);
        for (int y = 0; y < HEIGHT; ++y)
            for (int x = 0; x < WIDTH; ++x) At(*picture, x, y) = At(*given, x, y) = colorAt(x, y);
        packed.reset(Pack(given, packing));
    }
    float Kept() const { return float(packed->w * packed->h) / (WIDTH * HEIGHT); }

    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> picture, packed{nullptr, SDL_FreeSurface};
    Packing packing;
};

}

TEST(Ink, APackedPictureKeepsVisiblePixelsAndThoseAroundThem) {
    const Packed line([](int x, int y) { return y == x * (HEIGHT - 1) / (WIDTH - 1) ? SKY + Pixel(x) : 0; });
    EXPECT_LT(line.Kept(), 0.4f);
    int found = 0;
    for (const InkRun& run : line.packing.runs)
        for (int y = -1; y <= CELL; ++y)
            for (int x = -1; x <= (run.right - run.left) * CELL; ++x) {
                const int fromX = std::clamp(run.left * CELL + x, 0, WIDTH - 1);
                const int fromY = std::clamp(run.top * CELL + y, 0, HEIGHT - 1);
                ASSERT_EQ(At(*line.packed, run.x + x, run.y + y), At(*line.picture, fromX, fromY));
                const bool isWithin = std::min(x, y) >= 0 && x < (run.right - run.left) * CELL && y < CELL;
                found += isWithin && fromX == run.left * CELL + x && fromY == run.top * CELL + y &&
                         At(*line.picture, fromX, fromY) != 0;
            }
    EXPECT_EQ(found, WIDTH) << "each pixel of the line, once";
}

TEST(Ink, KeepsOneColumnOfAVerticalGradientAndAllOfADetailedPicture) {
    const Packed sky([](int, int y) { return SKY + (Pixel(y) << 8); });
    EXPECT_LT(sky.Kept(), 0.02f);
    const Packed detailed([](int x, int y) { return SKY + (Pixel(x ^ y) << 8); });
    EXPECT_EQ(detailed.Kept(), 1);
    EXPECT_TRUE(detailed.packing.runs.empty());
}
