#pragma once
#include "engine/draw/polygon.h"
#include "engine/draw/texture.h"

namespace engine {

// Takes the shapes of a frame, each over those before it. One kind hands them to a graphics card, the other one draws them
// in memory. Nobody else needs to know which of them there is.
class Drawing {
public:
    virtual ~Drawing() = default;

    virtual SDL_Point Size() = 0; // in pixels; that of the window, if there is one
    virtual void Clear(Color) = 0;
    // A convex shape in one colour, with a picture or without one.
    virtual void Add(const SizedPicture*, std::span<const SDL_Vertex> shape) = 0;
    // What is added in between is laid over the rest as a single picture. Layers hold no others.
    virtual void BeginLayer() = 0;
    virtual void EndLayer(Uint8 alpha) = 0;
    virtual void Finish() = 0; // nothing that was added is needed any more

    virtual void Show() = 0;
    virtual bool CopyTo(Image32&) = 0;                                     // of its size; SDL tells why it failed
    virtual std::shared_ptr<SDL_Renderer> Card() const { return nullptr; } // that pictures are to be made for
};

}
