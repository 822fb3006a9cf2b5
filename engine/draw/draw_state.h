#pragma once
#include "engine/scene/object.h"
#include <array>
#include <deque>
#include <functional>

namespace engine {

constexpr Vec2 CANVAS_SIZE{640, 1137.8f}; // in canvas units; fills a 9:16 screen

// A rectangle in the world outside of which things are hidden. If there is an `outer` area, both apply.
struct ClipArea {
    const ClipArea* outer;
    std::array<Vec3, 4> corners;

    bool Contains(Vec2 world) const;
};

// Drawing state that an object inherits from its parents. Canvases, scroll views and disabled buttons change it.
struct DrawState {
    bool isOnCanvas = false;
    int sortingOrder = 0;  // the outermost canvas's order
    int orderOnCanvas = 0; // sum of the orders of all canvases that the object is on, except the outermost
    Color tint;
    const ClipArea* clip = nullptr; // null if nothing is clipped
};

// A component that changes the draw state of its object and of all objects below it.
class DrawStateChanger {
public:
    virtual ~DrawStateChanger() = default;
    virtual void Arrange() {}                              // called before the object's position is used
    virtual void Change(DrawState&, Matrix& world) {}      // may also change where the object is drawn
    virtual bool Clips(Box& local) const { return false; } // if true, hides everything outside of `local`
};

// Sort key of a drawable; those with greater keys are drawn over the others. Sorts by sorting order, then as in the
// object tree. For drawables on a canvas, the canvas's sorting order counts first, then their own.
struct DrawOrder {
    int order = 0, orderOnCanvas = 0, index = 0;

    DrawOrder() = default;
    DrawOrder(const DrawState& state, int own, int index)
        : order(state.isOnCanvas ? state.sortingOrder : own),
          orderOnCanvas(state.isOnCanvas ? state.orderOnCanvas + own : 0), index(index) {}
    auto operator<=>(const DrawOrder&) const = default;
};

// Calls `visit` for `top` and all its active descendants, in tree order. Keep the returned clip areas as long as you
// use the states, which point to them.
using DrawStateVisitor = std::function<void(Object&, const Matrix& world, const DrawState&)>;
[[nodiscard]] std::deque<ClipArea> WalkDrawStates(Object& top, const DrawStateVisitor& visit);

}
