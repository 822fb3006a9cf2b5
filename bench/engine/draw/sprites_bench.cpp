#include "engine/base/random.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"
#include "engine/scene/game.h"
#include <SDL.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int SPRITES = 2000, PICTURES = 20;

// The same sprites, in mixed draw order, for the engine and for SDL alone.
struct Crowd {
    Clock clock;
    Game game{clock};
    Renderer renderer{{.hasWindow = false}};
    Provide<Renderer> provided{renderer};
    std::vector<std::shared_ptr<Picture>> pictures;
    std::vector<Sprite*> sprites;

    Crowd() {
        Random random(1);
        for (int i = 0; i < PICTURES; ++i)
            pictures.push_back(
                MakePictureFromSvg("<svg width=\"40\" height=\"40\"><circle cx=\"20\" cy=\"20\" r=\"18\" fill=\"#" +
                                   std::to_string(100000 + i * 41000) + "\"/></svg>"));
        for (int i = 0; i < SPRITES; ++i) {
            Object* object = game.root.AddNew("sprite");
            object->position = {random.Range(-3.0f, 3.0f), random.Range(-5.0f, 5.0f)};
            sprites.push_back(object->Add<Sprite>());
            sprites.back()->picture = pictures[std::size_t(random.Range(0, PICTURES))];
            sprites.back()->sortingOrder = random.Range(0, 5);
        }
        game.Frame(0.01);
    }
};

void Engine(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) crowd.renderer.Draw(crowd.game);
}

// SDL's own software renderer: one call for each change of the texture, with vertices that were computed before.
void BareLibrary(benchmark::State& state) {
    Crowd crowd;
    struct Batch {
        SDL_Texture* texture;
        std::vector<SDL_Vertex> vertices;
        std::vector<int> indices;
    };
    std::vector<Batch> batches;
    auto sprites = crowd.sprites;
    std::ranges::stable_sort(sprites, {}, &Sprite::sortingOrder);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> memory(
        SDL_CreateRGBSurfaceWithFormat(0, crowd.renderer.Width(), crowd.renderer.Height(), 32, SDL_PIXELFORMAT_ARGB8888),
        SDL_FreeSurface);
    const PaintTarget target{.gpu = {SDL_CreateSoftwareRenderer(memory.get()), SDL_DestroyRenderer},
                             .id = 1000,
                             .usualScale = crowd.renderer.UsualScale(),
                             .waitUntil = std::chrono::steady_clock::now() + std::chrono::hours(1)};
    SDL_Renderer* screen = target.gpu.get();
    const Camera& camera = *Camera::All()[0];
    const float scale = float(crowd.renderer.Height()) / 2 / camera.size;
    for (const Sprite* sprite : sprites) {
        SDL_Texture* texture = sprite->picture->texture->For(target, target.usualScale)->texture;
        if (batches.empty() || batches.back().texture != texture) batches.push_back({texture, {}, {}});
        const Vec2 middle = camera.ToScreen(sprite->object->WorldPosition()),
                   half = sprite->picture->Units() * scale / 2;
        const float top = float(crowd.renderer.Height()) - middle.y - half.y;
        const int first = int(batches.back().vertices.size());
        for (const Vec2 corner : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
            batches.back().vertices.push_back({{middle.x - half.x + corner.x * half.x * 2, top + corner.y * half.y * 2},
                                               {255, 255, 255, 255},
                                               {corner.x, corner.y}});
        for (const int index : {0, 1, 2, 0, 2, 3}) batches.back().indices.push_back(first + index);
    }
    for (auto _ : state) {
        SDL_SetRenderDrawColor(screen, 0, 0, 0, 255);
        SDL_RenderClear(screen);
        for (const Batch& batch : batches)
            SDL_RenderGeometry(screen, batch.texture, batch.vertices.data(), int(batch.vertices.size()),
                               batch.indices.data(), int(batch.indices.size()));
        SDL_RenderPresent(screen);
    }
}

BENCHMARK(BareLibrary)->Unit(benchmark::kMillisecond)->MinTime(2);
BENCHMARK(Engine)->Unit(benchmark::kMillisecond)->MinTime(2);

}
