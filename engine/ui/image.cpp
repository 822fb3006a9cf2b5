#include "engine/base/register.h"
#include "engine/draw/renderer.h"
#include "engine/ui/controls.h"

namespace engine {

REGISTER(Image)

namespace {

Box WithAspect(Box box, Vec2 shape) {
    const Vec2 size = box.Size();
    const float scale = std::min(size.x / shape.x, size.y / shape.y);
    return {box.Center() - shape * scale / 2, box.Center() + shape * scale / 2};
}

// The filled part of a rectangle that is filled from one side.
Box Filled(Box box, FillMethod method, float amount, bool isReversed) {
    float Vec2::* axis = method == FillMethod::Horizontal ? &Vec2::x : &Vec2::y;
    const float length = box.Size().*axis * (1 - amount);
    if (isReversed) box.min.*axis += length;
    else box.max.*axis -= length;
    return box;
}

// Draws a sector of the rectangle, clockwise from the top, or counterclockwise if isFillReversed is set.
void DrawRadial(Painter& painter, const Matrix& world, const Image& image, const Box& box, float amount) {
    const Vec2 half = box.Size() / 2;
    const auto rim = [&](float turn) {
        const float angle = (image.isFillReversed ? -1 : 1) * turn * 2 * std::numbers::pi_v<float>;
        const Vec2 way{std::sin(angle), std::cos(angle)};
        const Vec2 place = way / std::max(std::abs(way.x), std::abs(way.y));
        return Vertex{box.Center() + place * half, {0.5f + place.x / 2, 0.5f - place.y / 2}};
    };
    std::vector<Vertex> vertices{{box.Center(), {0.5f, 0.5f}}, rim(0)};
    std::vector<int> indices;
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        vertices.push_back(rim(std::min(corner, amount)));
        const int last = int(vertices.size()) - 1;
        indices.insert(indices.end(), {0, last - 1, last});
        if (corner >= amount) break;
    }
    painter.Triangles(image.picture.get(), world, vertices, indices, image.color);
}

// Nine-slice scaling: the corners keep their size, the rest is stretched.
void DrawSliced(Painter& painter, const Matrix& world, const Image& image, const Box& box) {
    const Vec2 picture = image.picture->size, size = box.Size();
    const float shrink = std::min({1.0f, size.x / (2 * image.border.x), size.y / (2 * image.border.y)});
    const Vec2 corner = image.border * shrink, share{image.border.x / picture.x, image.border.y / picture.y};
    const float x[] = {box.min.x, box.min.x + corner.x, box.max.x - corner.x, box.max.x},
                u[] = {0, share.x, 1 - share.x, 1};
    const float y[] = {box.max.y, box.max.y - corner.y, box.min.y + corner.y, box.min.y},
                v[] = {0, share.y, 1 - share.y, 1};
    std::vector<Vertex> vertices;
    std::vector<int> indices;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            vertices.push_back({{x[column], y[row]}, {u[column], v[row]}});
            const int i = row * 4 + column;
            if (row < 3 && column < 3) indices.insert(indices.end(), {i, i + 1, i + 5, i, i + 5, i + 4});
        }
    painter.Triangles(image.picture.get(), world, vertices, indices, image.color);
}

}

Box Image::LocalBounds() const { return RectangleOf(*object); }

void Image::Draw(Painter& painter, const Matrix& world) {
    const auto* area = object->Get<RectArea>();
    if (!area) return;
    Box box = area->Placed();
    if (!(box.Size().x > 0 && box.Size().y > 0)) return;
    if (picture && keepsAspect) box = WithAspect(box, picture->size);
    const float amount = fillMethod == FillMethod::None ? 1 : Clamp01(fillAmount);
    if (amount <= 0) return;
    if (fillMethod == FillMethod::Radial && amount < 1) return DrawRadial(painter, world, *this, box, amount);
    if (picture && border != Vec2())
        return DrawSliced(painter, world, *this, Filled(box, fillMethod, amount, isFillReversed));
    if (amount >= 1) return painter.Quad(picture.get(), world, box, color);
    // In the picture, y points down; in the rectangle, up.
    const bool isUpsideDown = fillMethod == FillMethod::Vertical;
    painter.Quad(picture.get(), world, Filled(box, fillMethod, amount, isFillReversed), color,
                 Filled({{0, 0}, {1, 1}}, fillMethod, amount, isFillReversed != isUpsideDown));
}

}
