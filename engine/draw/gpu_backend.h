#pragma once
#include "engine/draw/draw_backend.h"

namespace engine {

// Draws with the GPU, in as few draw calls as possible.
class GpuBackend : public DrawBackend {
public:
    // Returns null if the GPU can't draw to this window.
    static std::unique_ptr<DrawBackend> In(std::shared_ptr<SDL_Window>);

    SDL_Point Size() override;
    void Clear(Color) override;
    void Add(const SizedPicture*, std::span<const SDL_Vertex> shape) override;
    void BeginLayer() override;
    void EndLayer(Uint8 alpha) override;
    void Finish() override;
    void Show() override;
    bool CopyTo(Image32&) override;
    std::shared_ptr<SDL_Renderer> Gpu() const override { return gpu; }

private:
    GpuBackend(std::shared_ptr<SDL_Window> window, SDL_Renderer* gpu)
        : window(std::move(window)), gpu(gpu, SDL_DestroyRenderer) {}

    void Put(std::span<const SDL_Vertex> shape);

    // Consecutive shapes with the same picture, which take a single draw call.
    struct Run {
        const SizedPicture* picture;
        std::size_t firstVertex, firstIndex;
    };
    struct Layer {
        std::size_t firstRun, endRun;
        Uint8 alpha;
    };
    void BeginRun(const SizedPicture* picture) { runs.push_back({picture, vertices.size(), indices.size()}); }
    void DrawRuns(std::size_t first, std::size_t end, Vec2 origin = {});
    void DrawLayer(const Layer&);

    const std::shared_ptr<SDL_Window> window;
    const std::shared_ptr<SDL_Renderer> gpu;
    std::vector<Run> runs;
    std::vector<Layer> layers; // each is drawn to a texture, which is then blended onto the screen
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices; // relative to the run's first vertex
};

}
