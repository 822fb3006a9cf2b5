#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/object.h"

namespace engine {

class Painter;

enum class Masking { None, Inside, Outside };
NAMED_VALUES(Masking, None, Inside, Outside)

// Anything that is drawn. Sprites and screens share one order: camera, then sorting order, then the tree's order.
// What lies on a canvas takes part with the canvas's sorting order; its own one counts within the canvas.
class Drawable : public Component {
public:
    Color color;
    bool isVisible = true; // hidden ones still take part in layout and touches
    int sortingOrder = 0;
    Masking masking = Masking::None; // where the sprite masks of its camera let it be seen

    virtual void Draw(Painter&, const Matrix& world) = 0;
    virtual Box LocalBounds() const = 0;
    Box WorldBounds() const;

    FIELDS(Drawable, Component, color, isVisible, sortingOrder, masking)
};

// A picture in the world, 100 pixels a unit.
class Sprite : public Drawable {
public:
    std::shared_ptr<Picture> picture; // nothing is drawn without one
    Vec2 pivot{0.5f, 0.5f};           // the picture's point at the object's place, from below left
    Vec2 size;                        // in units; 0 takes the picture's own
    bool isFlippedX = false, isFlippedY = false;
    bool isTiled = false; // repeats to fill its size

    void Draw(Painter&, const Matrix& world) override;
    Box LocalBounds() const override;

protected:
    virtual Vec2 OwnSize() const { return picture ? picture->Units() : Vec2(); }

    FIELDS(Sprite, Drawable, picture, pivot, size, isFlippedX, isFlippedY, isTiled)
};

// Lets what asks for it by its `masking` be seen only inside, or only outside, its rectangle.
class SpriteMask : public Component {
public:
    Vec2 size{1, 1}; // in units, around the object

    FIELDS(SpriteMask, Component, size)
};

}
