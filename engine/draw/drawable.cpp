#include "engine/draw/drawable.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"

namespace engine {

constexpr float TILE_OVERLAP = 0.01f; // pixels by which neighbouring tiles overlap

REGISTER(Drawable)
REGISTER(Sprite)
REGISTER(SpriteMask)

Box Drawable::WorldBounds() const { return object->WorldMatrix().Bounds(LocalBounds()); }

Box Sprite::LocalBounds() const {
    const Vec2 own = OwnSize();
    const Vec2 all{size.x != 0 ? size.x : own.x, size.y != 0 ? size.y : own.y};
    return {-(all * pivot), all - all * pivot};
}

// Tiles start at the object's position, so that they don't move while the sprite grows. Tiles at its edges are cut off.
// Each tile is a whole number of pixels long, plus a tiny bit, because rounding could otherwise leave gaps between
// them.
static void DrawTiles(Painter& painter, const Matrix& world, const Sprite& sprite) {
    const Vec2 tile = sprite.picture->Units() * Vec2{sprite.isFlippedX ? -1.0f : 1.0f, sprite.isFlippedY ? -1.0f : 1.0f};
    const Box all = sprite.LocalBounds();
    const Vec2 one = all.min / tile, other = all.max / tile;
    const Vec2 from{std::min(one.x, other.x), std::min(one.y, other.y)};
    const Vec2 to{std::max(one.x, other.x), std::max(one.y, other.y)};
    const float pixels = painter.PixelsPerUnit(world);
    const auto placeOf = [&](Vec2 tiles, float more) {
        const Vec2 place = tiles * tile * pixels;
        return Vec2{std::round(place.x) + more, std::round(place.y) + more} / pixels;
    };
    for (float y = std::floor(from.y); y < to.y; ++y)
        for (float x = std::floor(from.x); x < to.x; ++x) {
            const Vec2 begin{std::max(x, from.x), std::max(y, from.y)},
                end{std::min(x + 1, to.x), std::min(y + 1, to.y)};
            painter.Quad(sprite.picture.get(), world, {placeOf(begin, 0), placeOf(end, TILE_OVERLAP)}, sprite.color,
                         {{begin.x - x, y + 1 - end.y}, {end.x - x, y + 1 - begin.y}});
        }
}

void Sprite::Draw(Painter& painter, const Matrix& world) {
    if (!picture) return;
    if (isTiled) return DrawTiles(painter, world, *this);
    Box all = LocalBounds();
    if (isFlippedX) std::swap(all.min.x, all.max.x);
    if (isFlippedY) std::swap(all.min.y, all.max.y);
    painter.Quad(picture.get(), world, all, color);
}

}
