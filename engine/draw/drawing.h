#pragma once
#include "engine/draw/polygon.h"
#include "engine/draw/texture.h"

namespace engine {

// Takes the shapes of a frame, each over those before it. One kind hands them to a graphics card, the other one draws them
// in memory.
class Drawing {
public:
    virtual ~Drawing() = default;

    virtual void Clear(Color) = 0;
    // A convex shape in one colour, with a picture or without one.
    virtual void Add(const SizedPicture*, std::span<const SDL_Vertex> shape) = 0;
    // What is added in between is laid over the rest as a single picture.
    virtual void BeginLayer() = 0;
    virtual void EndLayer(Uint8 alpha) = 0;
    virtual void Finish() = 0; // all of it has been drawn afterwards, or will be before it is seen
};

}
