#pragma once
#include "engine/draw/scope.h"

namespace engine {

// A rectangle on a canvas, held to its parent's by anchors. Its object stands at the rectangle's pivot: who moves the
// object moves the rectangle.
class RectArea : public Component {
public:
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}; // within the parent's rectangle, from below left
    Vec2 pivot{0.5f, 0.5f};
    Vec2 anchoredPosition;    // of the pivot, from the anchors
    Vec2 sizeDelta{100, 100}; // the size, or what it adds where anchors are apart

    Vec2 Size() const; // in canvas units
    Box Local() const; // the rectangle around its object
    Box World() const;
    void SetSize(Vec2 size);
    void Fill(Vec2 border = {0, 0});            // as large as the parent, less a border
    void Place();                               // moves the object now; else before the next drawing
    const Box& Placed() const { return local; } // Local() at that time

    FIELDS(RectArea, Component, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)

protected:
    void Wake() override { Place(); }

private:
    friend void PlaceAll(Object&, const Box&);
    void PlaceIn(const Box& parent);

    Vec2 lastPosition; // of its object; another one means that somebody moved it
    Box local;
    bool isPlaced = false;
};

// The rectangle that an object's children are held to: its own, a canvas's, or nothing.
Box RectangleOf(const Object&);

// Places the rectangles and layouts of an object and of all below, within its parent's rectangle.
void PlaceAll(Object&, const Box& parent);

// The top of a screen: 640 x 1137.8 units over the camera's view, whatever the screen's size; at least 1137.8 x 640
// while the device is held across. One below another canvas
// is a part of it, drawn over or under the rest.
class Canvas : public Component, public ScopeChanger {
public:
    int sortingOrder = 0;
    float matchHeight = 0;     // 0: the width is always 640; 1: the height is 1137.8
    bool isInSafeArea = false; // what is on it keeps clear of notches and bars

    Vec2 Size() const; // in canvas units
    Box Local() const; // what its children are held to
    void Place();      // in front of the camera, as large as its view, with all below

    void Arrange() override { Place(); }
    void Change(Scope&, Matrix&) override;

    FIELDS(Canvas, Component, sortingOrder, matchHeight, isInSafeArea)

protected:
    void Wake() override { Place(); }
};

}
