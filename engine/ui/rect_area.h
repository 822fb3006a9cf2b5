#pragma once
#include "engine/draw/draw_state.h"

namespace engine {

// A rectangle on a canvas, attached to its parent's rectangle by anchors. Its object is positioned at the pivot, so
// moving the object moves the rectangle.
class RectArea : public Component {
public:
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}; // in the parent's rectangle: 0 is lower left, 1 upper right
    Vec2 pivot{0.5f, 0.5f};
    Vec2 anchoredPosition;    // position of the pivot, relative to the anchors
    Vec2 sizeDelta{100, 100}; // the size; where the anchors differ, it is added to their distance

    Vec2 Size() const; // in canvas units
    Box Local() const; // the rectangle relative to its object
    Box World() const;
    void SetSize(Vec2 size);
    void Fill(Vec2 border = {0, 0});            // makes it as large as the parent, less a border
    void Place();                               // moves the object now; otherwise that happens before the next drawing
    const Box& Placed() const { return local; } // Local() at the last update

    FIELDS(RectArea, Component, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)

protected:
    void Wake() override { Place(); }

private:
    friend void PlaceAll(Object&, const Box&);
    void PlaceIn(const Box& parent);

    Vec2 lastPosition; // its object's position after the last update; if it differs now, the object was moved
    Box local;
    bool isPlaced = false;
};

// The rectangle to which an object's children are anchored: that of its RectArea or Canvas; empty if it has neither.
Box RectangleOf(const Object&);

// Places the rectangles and layouts of an object and all objects below it, within its parent's rectangle.
void PlaceAll(Object&, const Box& parent);

// The root of a user interface. It covers the camera's view. By default that is 640 x 1137.8 units on a 9:16 screen of
// any resolution, more height on taller ones, and at least 1137.8 x 640 in landscape. A canvas within another one is a
// part of it, drawn over or under the rest.
class Canvas : public Component, public DrawStateChanger {
public:
    int sortingOrder = 0;
    float matchHeight = 0;     // 0: 640 units wide; 1: 1137.8 units high, as always on screens wider than 9:16
    bool isInSafeArea = false; // its children keep clear of notches and bars

    Vec2 Size() const; // in canvas units
    Box Local() const; // the rectangle to which its children are anchored
    void Place();      // moves it in front of the camera, as large as its view, and places everything on it

    void Arrange() override { Place(); }
    void Change(DrawState&, Matrix&) override;

    FIELDS(Canvas, Component, sortingOrder, matchHeight, isInSafeArea)

protected:
    void Wake() override { Place(); }
};

}
