#pragma once
#include "engine/draw/font.h"
#include "engine/ui/rect_area.h"

namespace engine {

enum class LayoutKind { Column, Row, Grid };
NAMED_VALUES(LayoutKind, Column, Row, Grid)

// Places the active children of its rectangle one after another, by default from the upper left.
class Layout : public Component {
public:
    LayoutKind kind = LayoutKind::Column;
    float spacing = 0;
    Vec2 padding;
    Vec2 cell{100, 100};                    // size of a grid's cells
    TextAlign align = TextAlign::Center;    // position across the row or column
    TextAlign alignAlong = TextAlign::Left; // along the row or column: at its start, centred, or at its end
    bool fitsSize = false;                  // gives the rectangle the size that its children need
    float maxLength = 0;                    // limits a row or column: its children shrink to fit in. 0: no limit

    void Arrange(); // places the children now; otherwise that happens late in each frame

    FIELDS(Layout, Component, kind, spacing, padding, cell, align, alignAlong, fitsSize, maxLength)

protected:
    void LateStep() override { Arrange(); }

private:
    void ArrangeLine();
    float LengthOf(float Vec2::* along);
    void ArrangeGrid();
    void FitTo(float Vec2::* axis, float length);

    std::vector<RectArea*> children; // only used by Arrange; a member, so that its memory is reused
};

}
