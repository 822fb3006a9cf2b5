#pragma once
#include "engine/scene/object.h"

namespace engine {

// A rectangle on a canvas, held to its parent's by anchors. Its object stands at the rectangle's pivot.
class RectArea : public Component {
public:
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};      // within the parent's rectangle, from below left
    Vec2 pivot{0.5f, 0.5f};
    Vec2 anchoredPosition;                                  // of the pivot, from the anchors
    Vec2 sizeDelta{100, 100};                               // the size, or what it adds where anchors are apart

    Vec2 Size() const;                                      // in canvas units
    Box Local() const;                                      // the rectangle around its object
    Box World() const;
    void SetSize(Vec2 size);
    void Fill(Vec2 border = {0, 0});                        // as large as the parent, less a border
    void Place();                                           // moves the object now; else before the next drawing

    FIELDS(RectArea, Component, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)
};

// The top of a screen: 640 x 1137.8 units over the camera's view, whatever the screen's size.
class Canvas : public Component {
public:
    int sortingOrder = 0;
    float matchHeight = 0;                                  // 0: the width is always 640; 1: the height is 1137.8
    bool isInSafeArea = false;                              // keeps clear of notches and bars

    Vec2 Size() const;                                      // in canvas units
    void Place();                                           // in front of the camera, as large as its view

    FIELDS(Canvas, Component, sortingOrder, matchHeight, isInSafeArea)
};

constexpr Vec2 CANVAS_SIZE{640, 1137.8f};                   // units

}
