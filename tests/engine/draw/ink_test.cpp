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

TEST(Ink, LiesTogetherWithThePixelsAroundIt) {
    const Surface surface = Blank(500, 330);
    const auto at = [](SDL_Surface& of, int x, int y) -> Uint32& {
        return reinterpret_cast<Uint32*>(static_cast<Uint8*>(of.pixels) + std::ptrdiff_t(y) * of.pitch)[x];
    };
    for (int x = 0; x < 500; ++x) at(*surface, x, x * 329 / 499) = 0xff000000 + Uint32(x);
    const auto ink = FindInk(*surface);
    std::vector<Box> places;
    const Surface packed(PackInk(*surface, ink, places), SDL_FreeSurface);
    ASSERT_TRUE(packed);
    EXPECT_LT(packed->w * packed->h, 500 * 330 / 2);
    ASSERT_EQ(places.size(), ink.size());
    for (std::size_t i = 0; i < ink.size(); ++i) {
        const auto pixel = [](float share, int side) { return int(std::lround(share * float(side))); };
        const int left = pixel(ink[i].min.x, 500), top = pixel(ink[i].min.y, 330);
        const int x = pixel(places[i].min.x, packed->w), y = pixel(places[i].min.y, packed->h);
        for (int down = -1; down <= pixel(ink[i].Size().y, 330); ++down)
            for (int across = -1; across <= pixel(ink[i].Size().x, 500); ++across)
                ASSERT_EQ(at(*packed, x + across, y + down),
                          at(*surface, std::clamp(left + across, 0, 499), std::clamp(top + down, 0, 329)));
    }
}
