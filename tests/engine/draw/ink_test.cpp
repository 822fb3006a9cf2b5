#include "engine/draw/ink.h"
#include "engine/draw/screen_painter.h"
#include "tests/engine/draw/pixels.h"
#include <SDL.h>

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

// With a graphics card only what isn't transparent is drawn. Nobody can see that.
TEST_F(Pixels, ThePartsOfAPictureWithInkLookLikeAllOfIt) {
    renderer.Resize(256, 256);
    camera->size = 1.28f;
    const auto picture = MakePictureFromSvg(R"(<svg width="256" height="256">
        <path d="M10 10L70 60L50 240Z" fill="#ff8800"/><circle cx="200" cy="90" r="30" fill="#0088ff"/></svg>)");
    const Surface canvas = Blank(1, 1);
    const auto paint = [&](SDL_Surface* isInMemory, Box part) {
        const std::shared_ptr<SDL_Renderer> screen(renderer.Sdl(), [](SDL_Renderer*) {});
        const PaintTarget target{screen, 1, 1, std::chrono::steady_clock::now() + std::chrono::hours(1), isInMemory};
        SDL_SetRenderDrawColor(screen.get(), 0, 0, 0, 255);
        SDL_RenderClear(screen.get());
        ScreenPainter painter(target, {256, 256}, *camera, {});
        const Vec2 half = Vec2{std::abs(part.Size().x), std::abs(part.Size().y)} * 1.28f;
        painter.Draw({AddSprite(game.root, {}), {}, {}, nullptr, 0, false}); // for its white tint
        painter.Quad(picture.get(), Matrix(), {half * -1, half}, {}, part);
        painter.Finish();
        std::vector<Uint8> pixels(256 * 256 * 3);
        SDL_RenderReadPixels(screen.get(), nullptr, SDL_PIXELFORMAT_RGB24, pixels.data(), 256 * 3);
        return pixels;
    };
    for (const Box part : {Box{{0, 0}, {1, 1}}, {{0.125f, 0.25f}, {0.875f, 1}}, {{1, 0}, {0, 1}}}) {
        const auto whole = paint(canvas.get(), part);
        const auto ink = paint(nullptr, part);
        EXPECT_GT(std::ranges::count(whole, 0x88), 1000);
        int most = 0;
        for (std::size_t i = 0; i < whole.size(); ++i) most = std::max(most, std::abs(whole[i] - ink[i]));
        EXPECT_LE(most, 2) << part.min.x; // mirrored pictures are mixed less exactly
    }
}
