#pragma once
#include "engine/base/math.h"
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace art {

using Point = engine::Vec2; // pixels, y down

Point Turned(Point, float degrees); // clockwise on the screen

// A place that a curve goes through, smoothly or with a corner.
struct Knot {
    Point at;
    bool isCorner = false;
    bool isBegin = false;               // starts another curve of the same shape
    std::optional<Point> before, after; // exact Bézier handles on both sides; computed if not set
};
using Curve = std::vector<Knot>;
std::vector<Point> PlacesOf(const Curve&);

// Moves all places of a curve: place = move(place).
template<class F> void MoveAll(Curve& curve, F&& move) {
    for (Knot& knot : curve) {
        knot.at = move(knot.at);
        if (knot.before) knot.before = move(*knot.before);
        if (knot.after) knot.after = move(*knot.after);
    }
}

Curve Oval(Point middle, Point radius, float degrees);
Curve Box(Point from, Point size, float radius);
Curve Mirrored(Curve half, float x); // completes a shape by reflecting `half` in the vertical line at x
// The outline of a limb, without a line across its beginning, where it grows out of something. The other end is round,
// or straight if `isCut`.
Curve Limb(std::span<const Point> spine, float fromWidth, float toWidth, bool isCut);

std::string PathData(const Curve&, bool isClosed); // for the `d` attribute of an SVG path
engine::Box Bounds(const Curve&, bool isClosed);   // may be larger than the curve, but never smaller

}
