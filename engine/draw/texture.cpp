#include "engine/draw/texture.h"
#include "engine/base/beside.h"
#include "engine/draw/ink.h"
#include "engine/draw/smooth_triangles.h"
#include <SDL_image.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

constexpr float MOST_STRETCH = 1.25f;
constexpr float MOST_PIXELS = 4096;     // along one side of a raster
constexpr float LARGE_AREA = 256 * 256; // pixels from which on shapes are begun before they are drawn

int RasterStep(float scale, float usualScale) {
    int step; // as the logarithm, rounded up, but quicker
    const float rest = std::frexp(std::clamp(scale / usualScale, 1 / 64.0f, 64.0f) / MOST_STRETCH, &step);
    return rest == 0.5f ? step - 1 : step;
}

namespace {

bool IsOpaque(const SDL_Surface& surface) {
    const Uint32 alpha = surface.format->Amask;
    for (int y = 0; y < surface.h; ++y) {
        const auto* row = reinterpret_cast<const Uint32*>(static_cast<const Uint8*>(surface.pixels) +
                                                          std::ptrdiff_t(y) * surface.pitch);
        if (!std::all_of(row, row + surface.w, [&](Uint32 pixel) { return (pixel & alpha) == alpha; })) return false;
    }
    return true;
}

// One without transparent pixels, as a backdrop is, needn't be mixed with what lies below it.
SDL_Surface* Rasterise(const std::string& svg, Vec2 size) {
    SDL_RWops* stream = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    SDL_Surface* surface =
        IMG_LoadSizedSVG_RW(stream, std::max(1, int(std::lround(size.x))), std::max(1, int(std::lround(size.y))));
    SDL_RWclose(stream);
    if (surface && IsOpaque(*surface)) SDL_SetSurfaceBlendMode(surface, SDL_BLENDMODE_NONE);
    return surface;
}

SDL_Texture* Upload(SDL_Renderer* screen, SDL_Surface* surface) {
    SDL_Texture* texture = surface ? SDL_CreateTextureFromSurface(screen, surface) : nullptr;
    if (!texture) throw std::runtime_error(std::string("a picture can't be drawn: ") + SDL_GetError());
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return texture;
}

}

Texture::Texture(Image32 pixels)
    : pixels(std::move(pixels)), size(float(this->pixels.width), float(this->pixels.height)) {}

Texture::Texture(std::string svg, Vec2 size) : svg(std::move(svg)), size(size) {}

Texture::~Texture() { DropRasters(); }

void Texture::DropRasters() {
    const bool hasScreen = !screen.expired();
    for (Raster& raster : rasters) {
        if (raster.coming.valid() && !GiveUp(raster.task)) SDL_FreeSurface(raster.coming.get());
        if (raster.texture && hasScreen) SDL_DestroyTexture(raster.texture);
    }
    rasters.clear();
}

std::span<const Box> Texture::InkOf(const SDL_Texture* texture) const {
    const auto raster = std::ranges::find(rasters, texture, &Raster::texture);
    return texture && raster != rasters.end() && raster->ink ? *raster->ink : std::span<const Box>();
}

void Texture::Prepare(float scale) {
    usualScale = scale;
    if (!svg.empty() && rasters.empty() && size.x * size.y * scale * scale > LARGE_AREA) Begin(0);
}

SDL_Texture* Texture::For(const PaintTarget& target, float scale) {
    if (screenId != target.id || usualScale != target.usualScale) {
        const bool isPrepared = !screenId && usualScale == target.usualScale;
        if (!isPrepared) DropRasters();
        screen = target.screen;
        screenId = target.id;
        usualScale = target.usualScale;
    }
    const int step = svg.empty() ? 0 : RasterStep(scale, target.usualScale);
    auto wanted = std::ranges::find(rasters, step, &Raster::step);
    if (wanted != rasters.end() && wanted->texture) return wanted->texture;

    Raster& raster = wanted == rasters.end() ? Begin(step) : *wanted;
    if (!raster.coming.valid()) throw std::runtime_error("a picture can't be drawn, as was told before");
    if (raster.task) Hurry(raster.task);
    const auto other = std::ranges::max_element(rasters, {}, [](const Raster& r) { return r.texture ? r.step : -100; });
    if (raster.coming.wait_until(target.waitUntil) == std::future_status::timeout) return other->texture;
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(raster.coming.get(), SDL_FreeSurface);
    raster.texture = Upload(target.screen.get(), surface.get());
    if (isMesh && target.canvas) {
        raster.smooth = {MakeSmooth(*surface), SDL_FreeSurface};
        SDL_SetTextureUserData(raster.texture, raster.smooth.get());
    }
    return raster.texture;
}

Texture::Raster& Texture::Begin(int step) {
    if (svg.empty()) {
        auto there = std::async(std::launch::deferred, [this] {
            return SDL_CreateRGBSurfaceWithFormatFrom(pixels.pixels.data(), pixels.width, pixels.height, 32,
                                                      pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
        });
        return rasters.emplace_back(Raster{step, std::move(there), 0});
    }
    const Vec2 wanted = size * std::min(usualScale * std::exp2(float(step)), MOST_PIXELS / std::max(size.x, size.y));
    const auto ink = std::make_shared<std::vector<Box>>();
    const auto make = std::make_shared<std::packaged_task<SDL_Surface*()>>([this, wanted, ink] {
        SDL_Surface* surface = Rasterise(svg, wanted);
        if (surface) *ink = FindInk(*surface);
        return surface;
    });
    return rasters.emplace_back(
        Raster{.step = step, .coming = make->get_future(), .task = RunBeside([make] { (*make)(); }), .ink = ink});
}

void Texture::Change(const Image32& part, int x, int y) {
    for (int row = 0; row < part.height; ++row)
        std::copy_n(&part.pixels[std::size_t(row) * part.width * 4], std::size_t(part.width) * 4,
                    &pixels.pixels[(std::size_t(y + row) * pixels.width + x) * 4]);
    if (screen.expired()) return;
    for (const Raster& raster : rasters) {
        Uint32 format = 0;
        SDL_QueryTexture(raster.texture, &format, nullptr, nullptr, nullptr);
        std::vector<std::uint8_t> converted(part.pixels.size());
        SDL_ConvertPixels(part.width, part.height, SDL_PIXELFORMAT_RGBA32, part.pixels.data(), part.width * 4, format,
                          converted.data(), part.width * 4);
        const SDL_Rect place{x, y, part.width, part.height};
        SDL_UpdateTexture(raster.texture, &place, converted.data(), part.width * 4);
    }
}

}
