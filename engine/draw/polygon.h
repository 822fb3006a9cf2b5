#pragma once
#include "engine/base/math.h"
#include <SDL.h>
#include <span>
#include <vector>

namespace engine {

// A convex shape on the screen, in pixels from the upper left.
using Polygon = std::vector<SDL_Vertex>;

SDL_Color ToSdl(Color);
SDL_Vertex Between(const SDL_Vertex&, const SDL_Vertex&, float share);
Box ExtentOf(std::span<const SDL_Vertex> shape);
bool IsUpright(std::span<const SDL_Vertex> shape); // true for a rectangle if neither it nor its texture is rotated

// A convex quadrilateral to which polygons are clipped.
class Outline {
public:
    explicit Outline(const std::array<Vec2, 4>& corners);

    bool Contains(std::span<const SDL_Vertex> shape) const;
    // Returns the part inside, and adds the parts outside to `rest`.
    Polygon TakeInside(Polygon shape, std::vector<Polygon>* rest = nullptr) const;

private:
    float Depth(int side, Vec2 p) const; // positive inside

    std::array<Vec2, 4> corners;
};

}
