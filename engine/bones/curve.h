#pragma once
#include "engine/base/math.h"
#include <optional>
#include <span>
#include <vector>

// Smooth lines through places.
namespace engine {

struct Bezier {
    Vec2 a, b, c, d;

    Vec2 At(float t) const {
        const float u = 1 - t;
        return a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
    }
};

// Where a line that comes from one place and goes on to another leaves a place between them, or, from the other side,
// reaches it.
Vec2 SmoothHandle(Vec2 from, Vec2 at, Vec2 to);
// The piece between two places. Without a handle it leans towards the other end's, and swings into a corner.
Bezier Between(Vec2 from, std::optional<Vec2> leaving, std::optional<Vec2> reaching, Vec2 to);

std::vector<Vec2> SmoothLine(std::span<const Vec2> places);
Vec2 DirectionAt(std::span<const Vec2> line, std::size_t index);  // of unit length
std::vector<Vec2> Ribbon(std::span<const Vec2> line, float half); // its sides, in pairs; as much longer at both ends

}
