#include "engine/draw/polygon.h"

namespace engine {

namespace {

Vec2 At(const SDL_Vertex& vertex) { return {vertex.position.x, vertex.position.y}; }

float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

}

SDL_Color ToSdl(Color color) {
    const auto byte = [](float part) { return std::uint8_t(Clamp01(part) * 255 + 0.5f); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

SDL_Vertex Between(const SDL_Vertex& a, const SDL_Vertex& b, float share) {
    const Vec2 place = Lerp(At(a), At(b), share);
    const Vec2 texture = Lerp(Vec2{a.tex_coord.x, a.tex_coord.y}, Vec2{b.tex_coord.x, b.tex_coord.y}, share);
    return {{place.x, place.y}, a.color, {texture.x, texture.y}};
}

Box ExtentOf(std::span<const SDL_Vertex> shape) {
    Box extent{At(shape[0]), At(shape[0])};
    for (const SDL_Vertex& vertex : shape) extent = extent.Around({At(vertex), At(vertex)});
    return extent;
}

bool IsUpright(std::span<const SDL_Vertex> shape) {
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const SDL_Vertex &here = shape[i], &next = shape[(i + 1) % shape.size()];
        const bool goesUp = here.position.x == next.position.x && here.tex_coord.x == next.tex_coord.x;
        const bool goesAlong = here.position.y == next.position.y && here.tex_coord.y == next.tex_coord.y;
        if (!goesUp && !goesAlong) return false;
    }
    return shape.size() == 4;
}

Outline::Outline(const std::array<Vec2, 4>& given) : corners(given) {
    if (Cross(given[2] - given[0], given[3] - given[1]) < 0) std::swap(corners[1], corners[3]);
}

float Outline::Depth(int side, Vec2 p) const {
    return Cross(corners[(side + 1) % 4] - corners[side], p - corners[side]);
}

bool Outline::Contains(std::span<const SDL_Vertex> shape) const {
    for (int side = 0; side < 4; ++side)
        for (const SDL_Vertex& vertex : shape)
            if (Depth(side, At(vertex)) < 0) return false;
    return true;
}

Polygon Outline::TakeInside(Polygon shape, std::vector<Polygon>* rest) const {
    for (int side = 0; side < 4; ++side) {
        Polygon inside, outside;
        for (std::size_t i = 0; i < shape.size(); ++i) {
            const SDL_Vertex &here = shape[i], &next = shape[(i + 1) % shape.size()];
            const float depth = Depth(side, At(here)), nextDepth = Depth(side, At(next));
            if (depth >= 0) inside.push_back(here);
            if (depth <= 0) outside.push_back(here);
            if (depth * nextDepth >= 0) continue;
            const SDL_Vertex cut = Between(here, next, depth / (depth - nextDepth));
            inside.push_back(cut);
            outside.push_back(cut);
        }
        if (rest && outside.size() > 2) rest->push_back(std::move(outside));
        if (inside.size() < 3) return {};
        shape = std::move(inside);
    }
    return shape;
}

}
