#include "workshop/art/geometry.h"
#include "engine/bones/curve.h"
#include <algorithm>
#include <cmath>
#include <cstdio>

namespace art {

Point Turned(Point p, float degrees) {
    const float a = engine::Radians(degrees), c = std::cos(a), s = std::sin(a);
    return {p.x * c - p.y * s, p.x * s + p.y * c};
}

std::vector<Point> PlacesOf(const Curve& curve) {
    std::vector<Point> places;
    for (const Knot& knot : curve) places.push_back(knot.at);
    return places;
}

Curve Oval(Point middle, Point radius, float degrees) {
    Curve curve;
    for (int i = 0; i < 12; ++i) {
        const Point edge = Turned({1, 0}, float(i) * 30);
        curve.push_back({middle + Turned({edge.x * radius.x, edge.y * radius.y}, degrees)});
    }
    return curve;
}

Curve Box(Point from, Point size, float radius) {
    constexpr float roundness = 0.5523f; // length of a quarter circle's Bézier handles, for radius 1
    const float r = std::min({radius, size.x / 2, size.y / 2});
    Curve curve;
    for (int i = 0; i < 4; ++i) { // corners, clockwise from the upper right
        const bool isRight = i < 2, isLower = i == 1 || i == 2;
        const Point corner = from + Point{isRight ? size.x : 0, isLower ? size.y : 0};
        const auto inside = [&](float x, float y) { return corner + Turned({x, y}, float(i) * 90); };
        if (r <= 0) {
            curve.push_back({corner, true});
            continue;
        }
        const Point begin = inside(-r, 0), end = inside(0, r);
        curve.push_back({begin, true, false, begin, inside(-r * (1 - roundness), 0)});
        curve.push_back({end, true, false, inside(0, r * (1 - roundness)), end});
    }
    return curve;
}

Curve Mirrored(Curve half, float x) {
    for (std::size_t i = half.size(); i-- > 0;) {
        if (std::abs(half[i].at.x - x) < 0.01f) continue; // points on the axis aren't doubled
        half.push_back({{2 * x - half[i].at.x, half[i].at.y}, half[i].isCorner});
    }
    return half;
}

namespace {

// Returns the Bézier handle after a knot (`way` 1) or before it (`way` -1). Handles of smooth knots are parallel to the
// line between the two neighbours. Corners and ends have none, unless the knot sets them.
std::optional<Point> Handle(const Curve& curve, std::size_t i, bool isClosed, int way) {
    const std::size_t count = curve.size();
    const std::optional<Point>& exact = way > 0 ? curve[i].after : curve[i].before;
    if (exact) return exact;
    if (curve[i].isCorner || (!isClosed && (i == 0 || i + 1 == count))) return {};
    const Point at = curve[i].at, before = curve[(i + count - 1) % count].at, after = curve[(i + 1) % count].at;
    return way > 0 ? engine::SmoothHandle(before, at, after) : engine::SmoothHandle(after, at, before);
}

engine::Bezier Piece(const Curve& curve, std::size_t i, bool isClosed) {
    const std::size_t next = (i + 1) % curve.size();
    return engine::Between(curve[i].at, Handle(curve, i, isClosed, 1), Handle(curve, next, isClosed, -1),
                           curve[next].at);
}

}

Curve Limb(std::span<const Point> spine, float fromWidth, float toWidth, bool isCut) {
    const std::vector<Point> way = engine::SmoothLine(spine);
    const std::size_t last = way.size() - 1;
    Curve there, back;
    Point final;
    for (std::size_t i = 0; i <= last; ++i) {
        const Point unit = engine::DirectionAt(way, i);
        const float share = float(i) / float(last);
        const float half = (fromWidth + (toWidth - fromWidth) * share) / 2;
        there.push_back({way[i] + Turned(unit, -90) * half});
        back.push_back({way[i] + Turned(unit, 90) * half});
        final = unit;
    }
    if (isCut) there.back().isCorner = back.back().isCorner = true;
    else
        for (const float degrees : {-45.0f, 0.0f, 45.0f})
            there.push_back({way[last] + Turned(final, degrees) * (toWidth / 2)});
    there.insert(there.end(), back.rbegin(), back.rend());
    return there;
}

// Returns the separate lines of a curve, each as a chain of Bézier pieces. A closed line also has the piece from its
// last knot back to its first.
static std::vector<std::vector<engine::Bezier>> Lines(const Curve& curve, bool isClosed) {
    std::vector<std::vector<engine::Bezier>> lines;
    for (auto begin = curve.begin(); begin != curve.end();) {
        const auto end = std::find_if(begin + 1, curve.end(), [](const Knot& knot) { return knot.isBegin; });
        Curve part(begin, end);
        const bool isLoop = !isClosed && part.size() > 3 && (part.front().at - part.back().at).Length() < 0.01f;
        if (isLoop) part.pop_back();
        const std::size_t pieces = part.size() - (isClosed || isLoop ? 0 : 1);
        auto& line = lines.emplace_back();
        for (std::size_t i = 0; i < pieces; ++i) line.push_back(Piece(part, i, isClosed || isLoop));
        if (line.empty()) lines.pop_back();
        begin = end;
    }
    return lines;
}

std::string PathData(const Curve& curve, bool isClosed) {
    char text[128];
    std::string data;
    const auto add = [&](const char* form, auto... numbers) {
        std::snprintf(text, sizeof text, form, numbers...);
        data += text;
    };
    for (const auto& line : Lines(curve, isClosed)) {
        add("M%.1f %.1f", line.front().a.x, line.front().a.y);
        for (const engine::Bezier& piece : line)
            add("C%.1f %.1f %.1f %.1f %.1f %.1f", piece.b.x, piece.b.y, piece.c.x, piece.c.y, piece.d.x, piece.d.y);
        if (line.back().d == line.front().a) data += "Z";
    }
    return data;
}

// A Bézier curve never leaves the box around its four control points.
engine::Box Bounds(const Curve& curve, bool isClosed) {
    engine::Box bounds{curve[0].at, curve[0].at};
    for (const auto& line : Lines(curve, isClosed))
        for (const engine::Bezier& piece : line)
            for (const Point p : {piece.a, piece.b, piece.c, piece.d}) bounds = bounds.Around({p, p});
    return bounds;
}

}
