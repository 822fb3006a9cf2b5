#include "engine/draw/gpu_backend.h"

namespace engine {

std::unique_ptr<DrawBackend> GpuBackend::In(std::shared_ptr<SDL_Window> window) {
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Renderer* gpu = SDL_CreateRenderer(window.get(), -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    return std::unique_ptr<DrawBackend>(gpu ? new GpuBackend(std::move(window), gpu) : nullptr);
}

SDL_Point GpuBackend::Size() {
    SDL_Point size{};
    SDL_GetRendererOutputSize(gpu.get(), &size.x, &size.y);
    return size;
}

void GpuBackend::Show() {
    SDL_RenderPresent(gpu.get());
    if (!(SDL_GetWindowFlags(window.get()) & SDL_WINDOW_HIDDEN)) return;
    // For a hidden window, SDL_RenderPresent doesn't wait until the frame is drawn. Reading a pixel does.
    const SDL_Rect corner{0, 0, 1, 1};
    std::uint32_t pixel;
    SDL_RenderReadPixels(gpu.get(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
}

bool GpuBackend::CopyTo(Image32& image) {
    return SDL_RenderReadPixels(gpu.get(), nullptr, SDL_PIXELFORMAT_RGBA32, image.pixels.data(), image.width * 4) == 0;
}

void GpuBackend::Clear(Color color) {
    const SDL_Color shade = ToSdl(color);
    SDL_SetRenderDrawColor(gpu.get(), shade.r, shade.g, shade.b, shade.a);
    SDL_SetRenderDrawBlendMode(gpu.get(), SDL_BLENDMODE_BLEND);
    if (shade.a < 255) SDL_RenderFillRect(gpu.get(), nullptr);
    else SDL_RenderClear(gpu.get());
}

void GpuBackend::Add(const SizedPicture* picture, std::span<const SDL_Vertex> shape) {
    if (runs.empty() || runs.back().picture != picture) BeginRun(picture);
    if (!picture || picture->packing.runs.empty()) Put(shape);
    else ForEachInked(picture->packing, shape, [this](std::span<const SDL_Vertex> part) { Put(part); });
}

void GpuBackend::Put(std::span<const SDL_Vertex> shape) {
    const int first = int(vertices.size() - runs.back().firstVertex);
    vertices.insert(vertices.end(), shape.begin(), shape.end());
    for (int i = 2; i < int(shape.size()); ++i) indices.insert(indices.end(), {first, first + i - 1, first + i});
}

void GpuBackend::BeginLayer() {
    BeginRun(nullptr);
    layers.push_back({.firstRun = runs.size() - 1});
}

void GpuBackend::EndLayer(Uint8 alpha) {
    BeginRun(nullptr);
    layers.back().endRun = runs.size() - 1;
    layers.back().alpha = alpha;
}

void GpuBackend::Finish() {
    BeginRun(nullptr);
    std::size_t next = 0;
    for (const Layer& layer : layers) {
        DrawRuns(next, layer.firstRun);
        DrawLayer(layer);
        next = layer.endRun;
    }
    DrawRuns(next, runs.size() - 1);
    runs.clear();
    layers.clear();
    vertices.clear();
    indices.clear();
}

void GpuBackend::DrawRuns(std::size_t first, std::size_t end, Vec2 origin) {
    for (std::size_t i = first; i < end; ++i) {
        const Run &run = runs[i], &next = runs[i + 1];
        if (next.firstIndex == run.firstIndex) continue;
        const std::span used(&vertices[run.firstVertex], next.firstVertex - run.firstVertex);
        for (SDL_Vertex& vertex : used) vertex.position = {vertex.position.x - origin.x, vertex.position.y - origin.y};
        SDL_Texture* texture = run.picture ? run.picture->texture : nullptr;
        if (texture) { // an opaque picture needs no blending, unless it is drawn half-transparent
            const bool isFaint = std::ranges::any_of(used, [](const SDL_Vertex& v) { return v.color.a < 255; });
            SDL_SetTextureBlendMode(texture,
                                    run.picture->isOpaque && !isFaint ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
        }
        SDL_RenderGeometry(gpu.get(), texture, used.data(), int(used.size()), &indices[run.firstIndex],
                           int(next.firstIndex - run.firstIndex));
    }
}

// Edges come out a little too dark, because they are blended with the black, transparent background before they are
// blended with what is below.
void GpuBackend::DrawLayer(const Layer& layer) {
    const std::size_t first = runs[layer.firstRun].firstVertex, end = runs[layer.endRun].firstVertex;
    if (first == end) return;
    const SDL_Point size = Size();
    const auto [min, max] = ExtentOf(std::span(&vertices[first], end - first));
    const SDL_Point from{std::max(0, int(min.x)), std::max(0, int(min.y))};
    const SDL_Rect place{from.x, from.y, std::min(size.x, int(max.x) + 1) - from.x,
                         std::min(size.y, int(max.y) + 1) - from.y};
    const std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> aside(
        SDL_CreateTexture(gpu.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, place.w, place.h),
        SDL_DestroyTexture);
    if (!aside) return DrawRuns(layer.firstRun, layer.endRun);
    SDL_SetRenderTarget(gpu.get(), aside.get());
    SDL_SetRenderDrawColor(gpu.get(), 0, 0, 0, 0);
    SDL_RenderClear(gpu.get());
    DrawRuns(layer.firstRun, layer.endRun, {float(place.x), float(place.y)});
    SDL_SetRenderTarget(gpu.get(), nullptr);
    SDL_SetTextureBlendMode(aside.get(), SDL_BLENDMODE_BLEND);
    SDL_SetTextureAlphaMod(aside.get(), layer.alpha);
    SDL_RenderCopy(gpu.get(), aside.get(), nullptr, &place);
}

}
