#include "engine/draw/texture.h"
#include "engine/base/background.h"
#include <SDL_image.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

constexpr float MAX_STRETCH = 1.3f; // limit for stretching a raster; enough for most of the zoom when a song begins
constexpr float MIN_SCALE = 0.5f;   // smallest raster, relative to the usual scale; smaller pictures usually grow soon
constexpr float MAX_SCALE = 64;
constexpr float MAX_PIXELS = 4096;      // along one side of a raster
constexpr float SOFT_AREA = 512 * 512;  // pixels; limit for strongly enlarged pictures, such as soft glows
constexpr float LARGE_AREA = 256 * 256; // pixels; SVGs above this are rasterised before they are first drawn
constexpr float MAX_AREA = 1 << 20;  // pixels; limit for rasters above the usual scale; larger pictures are stretched
constexpr int OLD_SCREEN_SIZE = -99; // step of a raster for the screen's previous size; any other is preferred

// The step is a binary logarithm, rounded up. frexp is faster than log2.
int RasterStep(float scale, float usualScale) {
    int step;
    const float rest = std::frexp(std::clamp(scale / usualScale, MIN_SCALE, MAX_SCALE) / MAX_STRETCH, &step);
    return rest == 0.5f ? step - 1 : step; // for exact powers of two, frexp gives one more than the logarithm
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

// A fully opaque picture, such as a backdrop, is drawn without blending.
SDL_Surface* Rasterise(const std::string& svg, Vec2 size) {
    SDL_RWops* stream = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    SDL_Surface* surface =
        IMG_LoadSizedSVG_RW(stream, std::max(1, int(std::lround(size.x))), std::max(1, int(std::lround(size.y))));
    SDL_RWclose(stream);
    if (surface && IsOpaque(*surface)) SDL_SetSurfaceBlendMode(surface, SDL_BLENDMODE_NONE);
    return surface;
}

// Multiplies the colours with their alpha, so that MemoryBackend can blend them directly.
void CopyToMemory(const SDL_Surface& from, SDL_Surface& to, int x, int y) {
    auto* pixels = static_cast<Uint8*>(to.pixels) + std::ptrdiff_t(y) * to.pitch + std::ptrdiff_t(x) * 4;
    SDL_ConvertPixels(from.w, from.h, from.format->format, from.pixels, from.pitch, to.format->format, pixels, to.pitch);
    SDL_PremultiplyAlpha(from.w, from.h, to.format->format, pixels, to.pitch, to.format->format, pixels, to.pitch);
}

void CopyToGpu(SDL_Surface& from, SDL_Texture* to, int x, int y) {
    Uint32 format = 0;
    SDL_QueryTexture(to, &format, nullptr, nullptr, nullptr);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> converted(SDL_ConvertSurfaceFormat(&from, format, 0),
                                                                             SDL_FreeSurface);
    const SDL_Rect place{x, y, from.w, from.h};
    SDL_UpdateTexture(to, &place, converted->pixels, converted->pitch);
}

std::unique_ptr<SizedPicture> Upload(SDL_Renderer* gpu, SDL_Surface* surface) {
    auto made = std::make_unique<SizedPicture>();
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
    if (surface) SDL_GetSurfaceBlendMode(surface, &blend);
    made->isOpaque = blend == SDL_BLENDMODE_NONE;
    if (surface && gpu) made->texture = SDL_CreateTextureFromSurface(gpu, surface);
    else if (surface)
        made->pixels = {SDL_CreateRGBSurfaceWithFormat(0, surface->w, surface->h, 32, SDL_PIXELFORMAT_ARGB8888),
                        SDL_FreeSurface};
    if (!made->texture && !made->pixels)
        throw std::runtime_error(std::string("a picture can't be drawn: ") + SDL_GetError());
    if (made->texture) SDL_SetTextureScaleMode(made->texture, SDL_ScaleModeLinear);
    else CopyToMemory(*surface, *made->pixels, 0, 0);
    return made;
}

}

Texture::Texture(Image32 pixels)
    : pixels(std::move(pixels)), size(float(this->pixels.width), float(this->pixels.height)) {
    bytesInUse += this->pixels.pixels.size();
}

Texture::Texture(std::string svg, Vec2 size) : svg(std::move(svg)), size(size) {}

Texture::~Texture() {
    DropRasters();
    bytesInUse -= pixels.pixels.size();
}

void Texture::DropRasters() {
    for (Raster& raster : rasters) {
        if (raster.coming.valid() && !CancelTask(raster.task)) SDL_FreeSurface(raster.coming.get());
        if (raster.made) Free(*raster.made);
    }
    rasters.clear();
}

std::vector<Texture::Raster>::iterator Texture::Largest() {
    return std::ranges::max_element(rasters, {}, [](const Raster& r) { return r.made ? r.step : -100; });
}

// Called when the screen's size has changed. Keeps the largest raster, which is drawn until there is one that fits.
void Texture::KeepForOldScreenSize(int prepareCall) {
    std::unique_ptr<SizedPicture> made = rasters.empty() ? nullptr : std::move(Largest()->made);
    DropRasters();
    if (made) rasters.push_back({.step = OLD_SCREEN_SIZE, .asked = prepareCall, .made = std::move(made)});
}

void Texture::FreeOldScreenSize() {
    if (rasters.empty() || rasters.front().step != OLD_SCREEN_SIZE) return;
    Free(*rasters.front().made);
    rasters.erase(rasters.begin());
}

void Texture::Free(SizedPicture& made) {
    if (made.texture && !gpu.expired()) SDL_DestroyTexture(made.texture);
    bytesInUse -= made.bytes;
}

void Texture::FreeUnused(int since) {
    std::erase_if(rasters, [&](Raster& raster) {
        if (raster.asked >= since) return false;
        if (raster.made) Free(*raster.made);
        if (!raster.coming.valid()) return true; // it is ready, or has failed
        if (CancelTask(raster.task)) return true;
        if (raster.coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        SDL_FreeSurface(raster.coming.get());
        return true;
    });
}

void Texture::Prepare(float scale) {
    usualScale = scale;
    if (!svg.empty() && rasters.empty() && size.x * size.y * scale * scale > LARGE_AREA) Begin(0);
}

Texture::Raster& Texture::Wanted(const PaintTarget& target, float scale) {
    if (screenId != target.id || usualScale != target.usualScale) {
        const bool isPrepared = !screenId && usualScale == target.usualScale;
        if (screenId == target.id && target.takesOtherSizes) KeepForOldScreenSize(target.prepareCall);
        else if (!isPrepared) DropRasters();
        gpu = target.gpu;
        screenId = target.id;
        usualScale = target.usualScale;
    }
    const int step = svg.empty() ? 0 : StepFor(scale);
    auto known = std::ranges::find(rasters, step, &Raster::step);
    if (known == rasters.end()) {
        FreeUnused();
        Begin(step);
        known = rasters.end() - 1;
    }
    known->asked = target.prepareCall;
    return *known;
}

void Texture::Expect(const PaintTarget& target, float scale) { Wanted(target, scale); }

const SizedPicture* Texture::For(const PaintTarget& target, float scale) {
    Raster& wanted = Wanted(target, scale);
    if (wanted.made) return wanted.made.get();
    const auto other = Largest();
    if (Finish(wanted, target, !target.takesOtherSizes || !other->made)) {
        if (rasters.front().step == OLD_SCREEN_SIZE) target.renewed.push_back(this);
        return wanted.made.get();
    }
    if (!other->made || other->step < wanted.step) target.isComplete = false;
    if (!other->made || other->step < wanted.step - 1) target.missing = this;
    // The other size is drawn until the right one is ready, so FreeUnused must not free it.
    if (other->made && target.takesOtherSizes) other->asked = target.prepareCall;
    return other->made.get();
}

// Returns false while the raster is still being made.
bool Texture::Finish(Raster& raster, const PaintTarget& target, bool mayWait) {
    if (!raster.coming.valid()) throw std::runtime_error("a picture can't be drawn, as was told before");
    if (raster.task) MoveTaskToFront(raster.task);
    const auto until = mayWait ? target.waitUntil : std::chrono::steady_clock::time_point();
    if (raster.coming.wait_until(until) == std::future_status::timeout) return false;
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(raster.coming.get(), SDL_FreeSurface);
    raster.made = Upload(target.gpu.get(), surface.get());
    bytesInUse += raster.made->bytes = std::size_t(surface->w) * std::size_t(surface->h) * 4;
    if (raster.packing) raster.made->packing = std::move(*raster.packing);
    return true;
}

Texture::Raster& Texture::Begin(int step) {
    if (svg.empty()) {
        auto there = std::async(std::launch::deferred, [this] {
            return SDL_CreateRGBSurfaceWithFormatFrom(pixels.pixels.data(), pixels.width, pixels.height, 32,
                                                      pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
        });
        return rasters.emplace_back(Raster{.step = step, .coming = std::move(there)});
    }
    const Vec2 wanted = size * ScaleAt(step);
    const auto packing = std::make_shared<Packing>();
    const auto make = std::make_shared<std::packaged_task<SDL_Surface*()>>([this, wanted, packing] {
        SDL_Surface* surface = Rasterise(svg, wanted);
        return surface ? Pack(surface, *packing) : nullptr;
    });
    return rasters.emplace_back(Raster{.step = step,
                                       .coming = make->get_future(),
                                       .task = AddBackgroundTask([make] { (*make)(); }),
                                       .packing = packing});
}

// Takes a lower step if the right one is too large, or wouldn't be any sharper. Each step needs four times the memory
// of the previous one, often only for a short zoom.
int Texture::StepFor(float scale) const {
    int step = RasterStep(scale, usualScale);
    const auto isInVain = [this](float next, float lower) {
        return next == lower || size.x * size.y * next * next > MAX_AREA;
    };
    while (step > 0 && isInVain(ScaleAt(step), ScaleAt(step - 1))) --step;
    return step;
}

float Texture::ScaleAt(int step) const {
    const float exact = usualScale * std::exp2(float(step)), most = MAX_PIXELS / std::max(size.x, size.y);
    if (step <= 1) return std::min(exact, most);
    return std::min({exact, most, std::max(usualScale * 2, std::sqrt(SOFT_AREA / (size.x * size.y)))});
}

void Texture::Change(const Image32& part, int x, int y) {
    for (int row = 0; row < part.height; ++row)
        std::copy_n(&part.pixels[std::size_t(row) * part.width * 4], std::size_t(part.width) * 4,
                    &pixels.pixels[(std::size_t(y + row) * pixels.width + x) * 4]);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(part.pixels.data()), part.width, part.height, 32,
                                           part.width * 4, SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    for (const Raster& raster : rasters) {
        if (!raster.made) continue;
        if (raster.made->pixels) CopyToMemory(*surface, *raster.made->pixels, x, y);
        else if (!gpu.expired()) CopyToGpu(*surface, raster.made->texture, x, y);
    }
}

}
