#pragma once
#include "engine/scene/object.h"
#include <array>
#include <deque>
#include <functional>

namespace engine {

constexpr Vec2 CANVAS_SIZE{640, 1137.8f}; // units, over a usual phone's screen

// A rectangle of the world, in front of which things are seen; what lies within several is seen within all of them.
struct ClipArea {
    const ClipArea* outer;
    std::array<Vec3, 4> corners;

    bool Contains(Vec2 world) const;
};

// How what lies below an object is drawn: screens, scroll views and switched-off buttons change it.
struct Scope {
    bool isOnCanvas = false;
    int sortingOrder = 0;  // of the canvas
    int orderOnCanvas = 0; // of a canvas within it
    Color tint;
    const ClipArea* clip = nullptr; // none: all is seen
};

// A component that changes the scope of its object and of all below.
class ScopeChanger {
public:
    virtual ~ScopeChanger() = default;
    virtual void Arrange() {}                              // called before the object's place is read
    virtual void Change(Scope&, Matrix& world) {}          // the place at which it is shown may be another one, too
    virtual bool Clips(Box& local) const { return false; } // cuts off what lies outside of a rectangle
};

// Where something stands in the order of drawing, later ones over earlier ones: by sorting order, then as in the
// tree. What lies on a canvas takes part with the canvas's order, and within it by its own.
struct DrawPlace {
    int order = 0, orderOnCanvas = 0, turn = 0;

    DrawPlace() = default;
    DrawPlace(const Scope& scope, int own, int turn)
        : order(scope.isOnCanvas ? scope.sortingOrder : own),
          orderOnCanvas(scope.isOnCanvas ? scope.orderOnCanvas + own : 0), turn(turn) {}
    auto operator<=>(const DrawPlace&) const = default;
};

// Visits the active objects below one in tree order, with their place in the world. The clip areas of their scopes last
// as long as what it returns.
using ScopeVisitor = std::function<void(Object&, const Matrix& world, const Scope&)>;
[[nodiscard]] std::deque<ClipArea> WalkScopes(Object& top, const ScopeVisitor& visit);

}
