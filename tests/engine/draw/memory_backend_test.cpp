#include "engine/draw/ink.h"
#include "engine/draw/memory_backend.h"
#include <cmath>
#include <gtest/gtest.h>

using namespace engine;

namespace {

using Surface = std::shared_ptr<SDL_Surface>;

Surface MakeSurface(int width, int height) {
    return {SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface};
}

SDL_Vertex Corner(float x, float y, float pictureX, float pictureY, Uint8 alpha = 255) {
    return {{x, y}, {255, 255, 255, alpha}, {pictureX, pictureY}};
}

}

// A rotated, half transparent square is drawn as a grid of smaller ones. Each pixel must be painted exactly once.
TEST(MemoryBackend, ShapesMeetWithoutGapsAndOverlaps) {
    const SizedPicture white{.pixels = MakeSurface(8, 8)};
    SDL_FillRect(white.pixels.get(), nullptr, 0xFFFFFFFF);
    MemoryBackend backend(100, 100);

    constexpr int cells = 7;
    constexpr float side = 50, cosine = 0.8f, sine = 0.6f;
    const auto corner = [](int x, int y) {
        const float along = side * (float(x) / cells - 0.5f), down = side * (float(y) / cells - 0.5f);
        return Corner(50 + along * cosine - down * sine, 50 + along * sine + down * cosine, 0.5f, 0.5f, 128);
    };
    for (int y = 0; y < cells; ++y)
        for (int x = 0; x < cells; ++x)
            backend.Add(&white, std::array{corner(x, y), corner(x + 1, y), corner(x + 1, y + 1), corner(x, y + 1)});

    int painted = 0;
    for (int y = 0; y < 100; ++y)
        for (int x = 0; x < 100; ++x) {
            const Pixel pixel = RowOf(backend.Pixels(), y)[x];
            painted += pixel != 0;
            EXPECT_TRUE(pixel == 0 || pixel == 0x80808080) << x << "," << y << " " << std::hex << pixel;
        }
    EXPECT_NEAR(painted, side * side, 30);
}

// Colours between two pixels are interpolated, and the edge pixels continue outside the picture. The same holds if the
// shape isn't an upright rectangle.
TEST(MemoryBackend, InterpolatesBetweenPixelsAndClampsAtTheEdge) {
    const SizedPicture half{.pixels = MakeSurface(2, 2)};
    SDL_FillRect(half.pixels.get(), nullptr, 0xFFFFFFFF);
    const SDL_Rect left{0, 0, 1, 2};
    SDL_FillRect(half.pixels.get(), &left, 0xFF000000);
    for (const float lean : {0.0f, 0.01f}) {
        MemoryBackend backend(64, 64);
        backend.Add(&half,
                    std::array{Corner(0, 0, 0, 0), Corner(64, lean, 1, 0), Corner(64, 64, 1, 1), Corner(0, 64, 0, 1)});
        const auto grey = [&](int x, int y) { return int(RowOf(backend.Pixels(), y)[x] & 0xFF); };
        EXPECT_EQ(grey(10, 12), 0);
        EXPECT_NEAR(grey(32, 12), 128, 10);
        EXPECT_GT(grey(47, 12), 230);
        EXPECT_EQ(grey(60, 60), 255);
    }
}

// Tries several sizes, parts and distortions. The picture is half transparent, so gaps and overlaps would show.
TEST(MemoryBackend, APackedPictureLooksLikeAWholeOne) {
    const SizedPicture whole{.pixels = MakeSurface(300, 300)};
    for (const SDL_Rect& blot : {SDL_Rect{10, 10, 50, 90}, {130, 64, 7, 64}, {150, 100, 150, 200}})
        SDL_FillRect(whole.pixels.get(), &blot, 0x80204010);
    SizedPicture packed;
    packed.pixels = {Pack(SDL_DuplicateSurface(whole.pixels.get()), packed.packing), SDL_FreeSurface};
    ASSERT_LT(packed.pixels->w * packed.pixels->h, 300 * 300 / 3);

    const Box parts[] = {{{0, 0}, {1, 1}}, {{0.1f, 0.3f}, {0.9f, 1}}, {{1, 0}, {0, 1}}, {{0.64f, 0}, {0.64f, 1}}};
    for (const float lean : {0.0f, 37.0f})
        for (const float side : {300.0f, 217.0f, 431.0f})
            for (const Box& part : parts) {
                const auto draw = [&](const SizedPicture& picture) {
                    MemoryBackend backend(400, 400);
                    backend.Add(&picture, std::array{Corner(lean - 20, 9, part.min.x, part.min.y),
                                                     Corner(side + lean, 9 + lean, part.max.x, part.min.y),
                                                     Corner(side, side + lean, part.max.x, part.max.y),
                                                     Corner(-20, side, part.min.x, part.max.y)});
                    std::vector<int> alphas;
                    for (int y = 0; y < 400; ++y)
                        for (const Pixel pixel : RowOf(backend.Pixels(), y)) alphas.push_back(int(pixel >> 24));
                    return alphas;
                };
                const std::vector<int> expected = draw(whole), shown = draw(packed);
                int differing = 0;
                for (std::size_t i = 0; i < shown.size(); ++i) differing += std::abs(shown[i] - expected[i]) > 2;
                // At the edges of a distorted shape, two pixels may differ.
                EXPECT_LE(differing, lean > 0 ? 2 : 0) << lean << " " << side << " " << part.min.x;
            }
}
