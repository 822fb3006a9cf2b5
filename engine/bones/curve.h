#pragma once
#include "engine/base/math.h"
#include <optional>
#include <span>
#include <vector>

// Smooth curves through given points.
namespace engine {

struct Bezier {
    Vec2 a, b, c, d;

    Vec2 At(float t) const {
        const float u = 1 - t;
        return a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
    }
};

// The control point after `at`, for a curve that comes from `from` and continues to `to`. Swap `from` and `to` for the
// control point before `at`.
Vec2 SmoothHandle(Vec2 from, Vec2 at, Vec2 to);
// The piece of a curve between two points, with the control points `leaving` and `reaching`. At an end without a
// control point, the curve heads for the other end's control point.
Bezier Between(Vec2 from, std::optional<Vec2> leaving, std::optional<Vec2> reaching, Vec2 to);

std::vector<Vec2> SmoothLine(std::span<const Vec2> places);
Vec2 DirectionAt(std::span<const Vec2> line, std::size_t index); // a unit vector
// Pairs of points on both sides of a line, at a distance of `half`. The ribbon also extends past both ends of the line
// by `half`.
std::vector<Vec2> Ribbon(std::span<const Vec2> line, float half);

}
