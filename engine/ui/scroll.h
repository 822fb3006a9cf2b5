#pragma once
#include "engine/base/signal.h"
#include "engine/motion/ease.h"
#include "engine/ui/controls.h"

namespace engine {

// Lets its content be dragged within its rectangle, and cuts off what hangs over.
class ScrollView : public TouchArea {
public:
    Ref<RectArea> content;
    bool isVertical = true, isHorizontal = false;

    Vec2 Position() const;                                  // 0 to 1, from the upper left
    void SetPosition(Vec2);
    EventList onScroll;

    FIELDS(ScrollView, TouchArea, content, isVertical, isHorizontal, onScroll)
};

enum class LayoutKind { Column, Row, Grid };
NAMED_VALUES(LayoutKind, Column, Row, Grid)

// Places the active children of its rectangle one after another.
class Layout : public Component {
public:
    LayoutKind kind = LayoutKind::Column;
    float spacing = 0;
    Vec2 padding;
    Vec2 cell{100, 100};                                    // of a grid
    TextAlign align = TextAlign::Center;                    // across the direction
    bool fitsSize = false;                                  // the rectangle grows to hold its children

    void Arrange();                                         // now; else before the next drawing

    FIELDS(Layout, Component, kind, spacing, padding, cell, align, fitsSize)
};

// One row of a list, made from a template and used again for other data.
class ListCell : public Component {
public:
    std::string kind;                                       // rows of one kind are exchanged for each other
    int index = -1;                                         // of the data it shows

    virtual void Refresh() {}                               // its data changed

    FIELDS(ListCell, Component, kind, index)
};

class ListView;

struct ListSource {
    virtual ~ListSource() = default;
    virtual int Count(ListView&) = 0;
    virtual float SizeOf(ListView&, int index) = 0;         // along the list, in canvas units
    virtual ListCell* CellFor(ListView&, int index) = 0;    // filled; take it from list.TakeCell
};

// A list of any length that keeps only the rows that are seen.
class ListView : public ScrollView {
public:
    float spacing = 0;
    Signal<bool> onMoving;                                  // it starts (true) or stops

    void SetSource(ListSource*);
    void Reload(bool keepsPosition = false);
    void RefreshVisible();
    ListCell* TakeCell(const ListCell& original);           // a free one of its kind, or a new clone
    void JumpTo(int index, float seconds = 0, Ease = Ease::Linear, std::function<void()> onDone = nullptr);     // -1 is the first
    int FirstVisible() const;
    ListCell* CellAt(int index) const;                      // none while it isn't seen

    FIELDS(ListView, ScrollView, spacing)

private:
    struct Rows;
    std::shared_ptr<Rows> rows;
};

}
