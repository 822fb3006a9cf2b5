#include "engine/draw/drawable.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"

namespace engine {

REGISTER(Drawable)
REGISTER(Sprite)
REGISTER(SpriteMask)

Box Drawable::WorldBounds() const { return object->WorldMatrix().Bounds(LocalBounds()); }

Box Sprite::LocalBounds() const {
    const Vec2 own = picture ? picture->Units() : Vec2();
    const Vec2 all{size.x != 0 ? size.x : own.x, size.y != 0 ? size.y : own.y};
    return {-(all * pivot), all - all * pivot};
}

void Sprite::Draw(Painter& painter, const Matrix& world) {
    if (!picture) return;
    Box all = LocalBounds();
    if (isFlippedX) std::swap(all.min.x, all.max.x);
    if (isFlippedY) std::swap(all.min.y, all.max.y);
    if (!isTiled) return painter.Quad(picture.get(), world, all, color);

    // The tiles begin at the lower left; the last ones are cut off.
    const Vec2 tile = picture->Units(), size = all.Size();
    const Vec2 tiles{std::abs(size.x) / tile.x, std::abs(size.y) / tile.y};
    const Vec2 step{std::copysign(tile.x, size.x), std::copysign(tile.y, size.y)};
    for (int y = 0; float(y) < tiles.y; ++y)
        for (int x = 0; float(x) < tiles.x; ++x) {
            const Vec2 shown{std::min(1.0f, tiles.x - float(x)), std::min(1.0f, tiles.y - float(y))};
            const Vec2 from = all.min + step * Vec2{float(x), float(y)};
            painter.Quad(picture.get(), world, {from, from + step * shown}, color, {{0, 1 - shown.y}, {shown.x, 1}});
        }
}

}
