#include "workshop/art/geometry.h"
#include <algorithm>
#include <cmath>
#include <cstdio>

namespace art {

constexpr float HANDLE = 0.34f; // of the way to the next knot: circles come out round

float Length(Point p) { return std::hypot(p.x, p.y); }

Point Turned(Point p, float degrees) {
    const float a = degrees * PI / 180, c = std::cos(a), s = std::sin(a);
    return {p.x * c - p.y * s, p.x * s + p.y * c};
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
    constexpr float roundness = 0.5523f; // of a quarter circle's handles
    const float r = std::min({radius, size.x / 2, size.y / 2});
    Curve curve;
    for (int i = 0; i < 4; ++i) { // from the upper right corner on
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
        if (std::abs(half[i].at.x - x) < 0.01f) continue; // on the axis: once
        half.push_back({{2 * x - half[i].at.x, half[i].at.y}, half[i].isCorner});
    }
    return half;
}

namespace {

// A smooth knot's handles lie along the line between its neighbours. None at a corner or an end.
std::optional<Point> Handle(const Curve& curve, std::size_t i, bool isClosed, int way) {
    const std::size_t count = curve.size();
    const std::optional<Point>& exact = way > 0 ? curve[i].after : curve[i].before;
    if (exact) return exact;
    if (curve[i].isCorner || (!isClosed && (i == 0 || i + 1 == count))) return {};
    const Point at = curve[i].at, before = curve[(i + count - 1) % count].at, after = curve[(i + 1) % count].at;
    const Point along = after - before, next = way > 0 ? after : before;
    return at + along * (float(way) * HANDLE * Length(next - at) / std::max(Length(along), 0.001f));
}

struct Bezier {
    Point a, b, c, d;
    Point At(float t) const {
        const float u = 1 - t;
        return a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
    }
};

Bezier Piece(const Curve& curve, std::size_t i, bool isClosed) {
    const std::size_t next = (i + 1) % curve.size();
    const Point from = curve[i].at, to = curve[next].at;
    const std::optional<Point> first = Handle(curve, i, isClosed, 1), second = Handle(curve, next, isClosed, -1);
    // A corner leans towards the other end's handle, so that the curve swings into it.
    return {from, first.value_or(from + (second.value_or(to) - from) * 0.5f),
            second.value_or(to + (first.value_or(from) - to) * 0.5f), to};
}

}

Curve Limb(const Curve& spine, float fromWidth, float toWidth, bool isCut) {
    constexpr int steps = 4; // for each piece of the spine
    std::vector<Point> way;
    for (std::size_t i = 0; i + 1 < spine.size(); ++i) {
        for (int s = 0; s < steps; ++s) way.push_back(Piece(spine, i, false).At(float(s) / steps));
    }
    way.push_back(spine.back().at);

    const std::size_t last = way.size() - 1;
    Curve there, back;
    Point final;
    for (std::size_t i = 0; i <= last; ++i) {
        const Point along = way[std::min(i + 1, last)] - way[i == 0 ? 0 : i - 1];
        const Point unit = along * (1 / std::max(Length(along), 0.001f));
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

std::string PathData(const Curve& curve, bool isClosed) {
    char text[128];
    std::string data;
    const auto add = [&](const char* form, auto... numbers) {
        std::snprintf(text, sizeof text, form, numbers...);
        data += text;
    };
    for (auto begin = curve.begin(); begin != curve.end();) {
        const auto end = std::find_if(begin + 1, curve.end(), [](const Knot& knot) { return knot.isBegin; });
        Curve part(begin, end);
        const bool isLoop = !isClosed && part.size() > 3 && Length(part.front().at - part.back().at) < 0.01f;
        if (isLoop) part.pop_back();
        add("M%.1f %.1f", part[0].at.x, part[0].at.y);
        for (std::size_t i = 0; i + (isClosed || isLoop ? 0 : 1) < part.size(); ++i) {
            const Bezier piece = Piece(part, i, isClosed || isLoop);
            add("C%.1f %.1f %.1f %.1f %.1f %.1f", piece.b.x, piece.b.y, piece.c.x, piece.c.y, piece.d.x, piece.d.y);
        }
        if (isClosed || isLoop) data += "Z";
        begin = end;
    }
    return data;
}

}
