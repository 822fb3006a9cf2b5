#include "engine/bones/curve.h"

namespace engine {

// Distance from a point to its control point, as a share of the distance to the neighbouring point. With this value, a
// curve through points on a circle is nearly round.
constexpr float HANDLE = 0.34f;
constexpr std::size_t STEPS = 4; // straight lines that make up the curve from one given point to the next

Vec2 SmoothHandle(Vec2 from, Vec2 at, Vec2 to) {
    const Vec2 along = to - from;
    return at + along * (HANDLE * (to - at).Length() / std::max(along.Length(), 0.001f));
}

Bezier Between(Vec2 from, std::optional<Vec2> leaving, std::optional<Vec2> reaching, Vec2 to) {
    return {from, leaving.value_or(from + (reaching.value_or(to) - from) * 0.5f),
            reaching.value_or(to + (leaving.value_or(from) - to) * 0.5f), to};
}

std::vector<Vec2> SmoothLine(std::span<const Vec2> places) {
    std::vector<Vec2> line;
    line.reserve((places.size() - 1) * STEPS + 1);
    for (std::size_t i = 0; i + 1 < places.size(); ++i) {
        const Vec2 from = places[i], to = places[i + 1];
        std::optional<Vec2> leaving, reaching;
        if (i > 0) leaving = SmoothHandle(places[i - 1], from, to);
        if (i + 2 < places.size()) reaching = SmoothHandle(places[i + 2], to, from);
        const Bezier piece = Between(from, leaving, reaching, to);
        for (std::size_t step = 0; step < STEPS; ++step) line.push_back(piece.At(float(step) / STEPS));
    }
    line.push_back(places.back());
    return line;
}

Vec2 DirectionAt(std::span<const Vec2> line, std::size_t index) {
    const Vec2 along = line[std::min(index + 1, line.size() - 1)] - line[index == 0 ? 0 : index - 1];
    return along / std::max(along.Length(), 0.001f);
}

std::vector<Vec2> Ribbon(std::span<const Vec2> line, float half) {
    std::vector<Vec2> sides;
    const auto add = [&](Vec2 place, Vec2 direction) {
        const Vec2 aside = Vec2{-direction.y, direction.x} * half;
        sides.insert(sides.end(), {place - aside, place + aside});
    };
    add(line.front() - DirectionAt(line, 0) * half, DirectionAt(line, 0));
    for (std::size_t i = 0; i < line.size(); ++i) add(line[i], DirectionAt(line, i));
    add(line.back() + DirectionAt(line, line.size() - 1) * half, DirectionAt(line, line.size() - 1));
    return sides;
}

}
