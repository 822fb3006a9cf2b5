#pragma once
#include "engine/base/math.h"
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace art {

using Point = engine::Vec2; // pixels, y down

Point Turned(Point, float degrees); // clockwise, as one sees it

// A place that a curve goes through, smoothly or with a corner.
struct Knot {
    Point at;
    bool isCorner = false;
    bool isBegin = false;               // of another curve of the same shape
    std::optional<Point> before, after; // exact handles: where the curve comes from and goes to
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
Curve Mirrored(Curve half, float x); // closed by its reflection in an upright axis
// With a round end, or one that is cut off. Its outline begins and ends where the limb grows out of something.
Curve Limb(std::span<const Point> spine, float fromWidth, float toWidth, bool isCut);

std::string PathData(const Curve&, bool isClosed); // in SVG's words
engine::Box Bounds(const Curve&, bool isClosed);   // never too small

}
