#pragma once
#include "engine/draw/polygon.h"
#include "engine/draw/texture.h"

namespace engine {

// A rendering backend: draws the shapes of a frame, each over the previous ones. GpuBackend uses the GPU,
// MemoryBackend the CPU; the rest of the code doesn't need to know which one is in use.
class DrawBackend {
public:
    virtual ~DrawBackend() = default;

    virtual SDL_Point Size() = 0; // in pixels; the window's size, if there is a window
    virtual void Clear(Color) = 0;
    // Draws a convex shape: a picture that is tinted in one colour, or just this colour if the picture is null.
    virtual void Add(const SizedPicture*, std::span<const SDL_Vertex> shape) = 0;
    // Shapes added between these calls are blended onto the frame as if they were one picture. Layers can't be nested.
    virtual void BeginLayer() = 0;
    virtual void EndLayer(Uint8 alpha) = 0;
    virtual void Finish() = 0; // draws what is still queued; afterwards, the added pictures may be destroyed

    virtual void Show() = 0;
    virtual bool CopyTo(Image32&) = 0; // the image must have the size of the frame; if false, see SDL_GetError()
    virtual std::shared_ptr<SDL_Renderer> Gpu() const { return nullptr; } // the GPU; null when drawing in memory
};

}
