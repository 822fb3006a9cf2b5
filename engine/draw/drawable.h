#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/object.h"

namespace engine {

class Painter;

enum class Masking { None, Inside, Outside };
NAMED_VALUES(Masking, None, Inside, Outside)

// Base of all visible components. Sprites and user interface are drawn in one common order: by camera, then by sorting
// order, then as in the object tree. Everything on a canvas is sorted by the canvas's sorting order; a drawable's own
// order only counts among drawables on the same canvas.
class Drawable : public Component {
public:
    Color color;
    bool isVisible = true; // hidden drawables still take part in layout and touches
    int sortingOrder = 0;
    Masking masking = Masking::None; // whether it is only visible inside, or only outside, of sprite masks

    virtual void Draw(Painter&, const Matrix& world) = 0;
    virtual Box LocalBounds() const = 0;
    Box WorldBounds() const;

    FIELDS(Drawable, Component, color, isVisible, sortingOrder, masking)
};

// A picture in the world, 100 pixels a unit.
class Sprite : public Drawable {
public:
    std::shared_ptr<Picture> picture; // nothing is drawn without one
    Vec2 pivot{0.5f, 0.5f};           // the picture's point that is at the object's position; (0, 0) is lower left
    Vec2 size;                        // in units; 0 for the picture's own size
    bool isFlippedX = false, isFlippedY = false;
    bool isTiled = false; // repeats the picture to fill `size`

    void Draw(Painter&, const Matrix& world) override;
    Box LocalBounds() const override;

protected:
    virtual Vec2 OwnSize() const { return picture ? picture->Units() : Vec2(); }

    FIELDS(Sprite, Drawable, picture, pivot, size, isFlippedX, isFlippedY, isTiled)
};

// A rectangle that clips drawables, depending on their `masking`. Only the nearest masks count for a drawable: those
// that are children of its closest ancestor with masks.
class SpriteMask : public Component {
public:
    Vec2 size{1, 1}; // in units, around the object

    FIELDS(SpriteMask, Component, size)
};

}
